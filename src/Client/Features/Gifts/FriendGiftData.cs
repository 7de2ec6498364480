namespace Vela.Client;

/// <summary>A thing that friends give each other.</summary>
public sealed class FriendGift : ITemplate<int>
{
    public int ID;
    /// <summary>So many a player may get on one day; 0 for any number.</summary>
    public int ReceiveTime;

    /// <summary>The item.</summary>
    public int id => ID;

    public int GetKey() => ID;
}

public sealed class FriendGiftData : TemplateDict<int, FriendGift>;
