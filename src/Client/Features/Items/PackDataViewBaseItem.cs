namespace Vela.Client;

/// <summary>A piece or a stack of an item: in the bag or another container, among rewards, in a tip.</summary>
public class PackDataViewBaseItem
{
    /// <summary>How many, and how much experience, before <see cref="ratio"/>.</summary>
    public int stackNumber;
    public long expNumber;
    public string uniqueId = "";
    public int battleAbility;
    /// <summary>Slot in its container.</summary>
    public int index;
    /// <summary>Rewards may come several times; 0 or less counts as 1.</summary>
    public float ratio = 1;
    /// <summary>Its own copy of the description.</summary>
    public ItemInfo? itemInfo;
    /// <summary>Bound to the role.</summary>
    public bool bLock;
    public bool bTrade = true;
    public long endTime;
    public int coolDownId, coolDownTime;

    public int StackNumber => ratio <= 0 ? stackNumber : (int)(ratio * stackNumber + .5f);
    /// <summary>Better than what is worn in its place, or raised: see <see cref="Spare"/>.</summary>
    public virtual bool IsDear => UtilsItem.IsGain(this);

    public long ExpNumber => ratio <= 0 ? expNumber : (long)(ratio * expNumber + .5f);
}
