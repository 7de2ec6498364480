using static Vela.Client.WelfareState;

namespace Vela.Client;

public partial class CRoleObject // gifts of the game
{
    public delegate void SignInfoCallBack(int days, int canSign);

    [RoleTable(DataViewRecordNameDefine.SignRecord)]
    public SignRecordData signRecData { get; } = new();
    [RoleTable(DataViewRecordNameDefine.OnlineRecord)]
    public OnlineRecordData onlineRecord { get; } = new();
    [RoleTable(DataViewRecordNameDefine.LvGiftRecord)]
    public LvGiftRecordData lvGiftRecord { get; } = new();

    /// <summary>The server tells which day can be signed, 0 for none.</summary>
    public SignInfoCallBack? signInfoCallBack { get; set; }
    public int filledSignTimes { get; internal set; }
    /// <summary>Gets the seconds that the role has played, whenever the server tells them.</summary>
    public UserDelegate onlineTimeCallBack { get; } = new();
    /// <summary>As it told them last.</summary>
    public long onlineSeconds { get; internal set; }

    public bool CheckSignActivity() => true;
    public bool CheckOnlineActivity() => true;
    public bool CheckLvGiftActivity() => lvGiftRecord.GetAllData().Count < level_up_giftData.All.Length;
    public bool CheckRegressActivity() => regressFlag == 1;

    // The fund's flag: bit 0 says that it was bought, and that of a row that it has paid.
    public bool HasFund => (fundFlag & 1) != 0;
    public bool CheckFundActivity() => !HasFund || fund_itemsData.All.Any(row => !HasFundBit(fundFlag, row.ID));
    public static bool HasFundBit(long flag, int row) => (flag & 1L << row) != 0;

    public WelfareState GetOnlineState(online_giftTpl gift, long seconds) => onlineRecord.HasKey(gift.ID) ? HasGotReward : seconds >= gift.OnlineTime ? canGetReward : UnGetReward;
    public WelfareState GetLvGiftState(level_up_giftTpl gift) => lvGiftRecord.HasKey(gift.Level) ? HasGotReward : mLevel >= gift.Level ? canGetReward : UnGetReward;
    public WelfareState GetFundState(fund_itemsTpl row) => HasFundBit(fundFlag, row.ID) ? HasGotReward : HasFund && mLevel >= row.Level ? canGetReward : UnGetReward;
}
