namespace Vela.Client;

/// <summary>The client's own picture of a whole texture.</summary>
public class UIRawImage : RawImage;
