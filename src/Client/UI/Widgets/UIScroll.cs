namespace Vela.Client;

/// <summary>The client's own view of longer content.</summary>
public class UIScroll : ScrollView;
