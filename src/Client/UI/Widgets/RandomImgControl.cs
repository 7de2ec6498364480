namespace Vela.Client;

/// <summary>Pictures for roles of some levels; the loading screen shows one of them.</summary>
public class RandomImg
{
    public string channelId = "";
    /// <summary>Both included.</summary>
    public int lowLv, highLv;
    /// <summary>Their folder.</summary>
    public string imgRoot = "";
    public string[] imgList = [];
}

public class RandomImgControl : Script
{
    [Authored] public RandomImg[] imgs { get; set; } = [];
}
