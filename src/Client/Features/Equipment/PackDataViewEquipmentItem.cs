namespace Vela.Client;

/// <summary>A worn piece, or one of another player. Who shows its details fills in what was done to it.</summary>
public class PackDataViewEquipmentItem : PackDataViewBaseItem
{
    /// <summary>Steps of strengthening; three make one shown level.</summary>
    public int strenLv;
    /// <summary>Refined properties: their value times 10 and their colour.</summary>
    public Dictionary<string, int> refineDic = [];
    public string[] gemList = [];
    public int[] mindList = new int[6];
}

/// <summary>A gem that sits in a piece.</summary>
public class PackDataViewJewelItem : PackDataViewBaseItem
{
    /// <summary>The position of the piece, and the place in it, counted from 0.</summary>
    public int partIndex, gemIndex;
}
