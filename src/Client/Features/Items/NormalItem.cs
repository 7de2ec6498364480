namespace Vela.Client;

/// <summary>The cell that shows one item, wherever the game lists items.</summary>
public partial class NormalItem : SubPanelLogic
{
    /// <summary>What the cell shows and does, filled by its owner.</summary>
    public class NormalItemParam
    {
        public string name = "";
        public long num;
        public int battleAbility;
        public Action? btnAction;
        /// <summary>-1 for the icon that fits the role.</summary>
        public int sex = -1;
        public bool showTip, showLink, bEnough, bToggle, bGray;
        public bool bTrade = true, bShowButtonListInTip = true;
        public Action<bool>? toggleAction;
        public ItemInfo? itemInfo;
        public float ratio = 1;
        public int coolDownId;
        public float totalCoolDown;
        /// <summary>For rewards that are no items.</summary>
        public string? icon;
        /// <summary>-1 shows none.</summary>
        public long ownNum = -1;
        public int lv;
    }
}
