namespace Vela.Client
{
    /// <summary>What a day of login brings. One part of it is shown large.</summary>
    public sealed class seven_day_loginTpl : ITemplate<int>
    {
        /// <summary>The day of login, from 1 on.</summary>
        public int ID;
        public int RewardID;
        /// <summary>A model to show; 0 for looks instead.</summary>
        public int ResourceId;
        /// <summary>Looks that the player's figure wears: parts with ";" between them, each one for all jobs or one for each with ",".</summary>
        [TemplateStrPool] public string sFashion = "";
        /// <summary>Or else an item, "ITEM:NUMBER": of several with "," between them the first for the role's job.</summary>
        [TemplateStrPool] public string sRewardItem = "";

        public int GetKey() => ID;
    }

    public sealed class seven_day_loginData : TemplateDict<int, seven_day_loginTpl>
    {
        public static seven_day_loginTpl[] All => TemplateManager.GetTemplateData<seven_day_loginData>()?.GetAll() ?? [];
        public static seven_day_loginTpl? GetTpl(int day) => TemplateManager.GetTemplateData<seven_day_loginData>()?.GetTemplate(day, allowNull: true);
    }

    /// <summary>A day whose gift was taken.</summary>
    public readonly record struct SevenDayRecordItem(RecordItem Values) : IRecordItem
    {
        public int IndexDay => Values.GetInt32(column: 0, missing: 0);
    }

    public sealed class SevenDayRecordData() : RecordData<int, SevenDayRecordItem>(columns: 1, static values => new(values))
    {
        public UserDelegate StateChangedCallBack { get; } = new();

        protected override void OnRowSet(int key) => StateChangedCallBack.ExecuteCalls([]);
    }

    public partial class CRoleObject // gifts for its first seven days
    {
        [RoleTable(DataViewRecordNameDefine.SevenDayRecord)]
        public SevenDayRecordData sevenDayRecordData { get; } = new();

        /// <summary>There are some left.</summary>
        public bool CheckSevenDayActivity() => sevenDayRecordData.GetAllData().Count < seven_day_loginData.All.Length;

        public WelfareState GetSevenDayState(int day) =>
            sevenDayRecordData.HasKey(day) ? WelfareState.HasGotReward : mLoginDays >= day ? WelfareState.canGetReward : WelfareState.UnGetReward;
    }

    public static partial class MessageHandler
    {
        public static void OnRequestSevenDayReward(int SevenDayIndex) =>
            GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SEVEN_DAY_LOGIN, [(int)C2SSevenDayMsg.C2S_SEVEN_DAY_LOGIN_GET_REWARD, SevenDayIndex]);

        [Reply(CallbackDefine.SERVER_CUSTOMMSG_SEVEN_DAY_LOGIN, S2CSevenDayMsg.S2C_SEVEN_DAY_LOGIN_GET_REWARD)]
        static void OnMsgSevenDaySuccess(int id, ValueList args, object? context) =>
            RewardPanel.ShowAward(bTask: false, "", UtilsItem.ConvertToListWithJob(args.GetInt32(2, 0), 1, 1, 1, 1));
    }
}

namespace Vela.RedPoint
{
    /// <summary>The gift of a day waits.</summary>
    public sealed class WelfarePanelSevenRPNode : RoleRPNode
    {
        protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.sevenDayRecordData, role.ChangesOf("LoginDays")];
        protected override bool IsRed(CRoleObject role) => seven_day_loginData.All.Any(day => role.GetSevenDayState(day.ID) == WelfareState.canGetReward);
    }
}
