namespace Vela.Client;

/// <summary>The client's own text.</summary>
public class UIText : Text;
