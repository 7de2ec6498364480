namespace Vela.Server;

/// <summary>What the server knows of the carts of one colour.</summary>
public sealed class CartTpl : ITemplate<int>
{
    /// <summary>The colour.</summary>
    public int ID;
    /// <summary>How it looks on its way.</summary>
    public int Npc;
    public int Task;
    [TemplateReference(typeof(RewardData))] public int Reward;
    /// <summary>What it brings instead to those who have grown: "level:reward", with "," between them.</summary>
    public string LaterRewards = "";
    /// <summary>How often it is offered, against the others.</summary>
    public int Weight = 1;

    public int RewardAt(int level) => LaterRewards.Split(',', StringSplitOptions.RemoveEmptyEntries).Select(static later => later.Split(':'))
        .Where(later => int.Parse(later[0]) <= level).Select(static later => int.Parse(later[1])).LastOrDefault(Reward);

    public int GetKey() => ID;
}

public sealed class CartData : TemplateDict<int, CartTpl>;

/// <summary>A part of the way that all carts take, in the order of the numbers. They begin at the first.</summary>
public sealed class CartWayTpl : ITemplate<int>
{
    public int ID;
    public float X, Z;
    /// <summary>Who waits there for the cart.</summary>
    public int Robber, Count;

    public int GetKey() => ID;
}

public sealed class CartWayData : TemplateDict<int, CartWayTpl>;
