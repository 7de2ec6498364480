namespace Vela.Client
{
    /// <summary>A step of payments that the role has reached.</summary>
    public sealed record FrontPayAwardRecordItem(RecordItem Values) : IRecordItem
    {
        public int index => Values.GetInt32(column: 0, missing: 0);
        /// <summary>0 while its reward waits, 1 once it was taken.</summary>
        public int state => Values.GetInt32(column: 1, missing: 0);
    }

    public sealed class FrontPayAwardRecordData() : RecordData<int, FrontPayAwardRecordItem>(columns: 2, static values => new(values))
    {
        public UserDelegate awardAdd { get; } = new();
        public UserDelegate awardStateChange { get; } = new();

        public FrontPayAwardRecordItem? GetItem(int id) => GetValue(id);

        /// <summary>The step that the player sees: the first whose reward waits, or else the one after all that were taken.</summary>
        public int GetLevel() => GetData().FirstOrDefault(static row => row.Value.state == 0).Key is > 0 and var waiting ? waiting : GetData().Count + 1;

        public bool HasAward(int level) => HasKey(level);
        /// <summary>A reward waits.</summary>
        public bool HasAward() => GetData().Values.Any(static row => row.state == 0);

        public override void OnRecordNewRow(CGameObject obj, GameTable table, int nRow)
        {
            base.OnRecordNewRow(obj, table, nRow);
            Tell(awardAdd, table, nRow);
        }

        public override void OnRecordValueChanged(CGameObject obj, GameTable table, int nRow, int nCol)
        {
            base.OnRecordValueChanged(obj, table, nRow, nCol);
            Tell(awardStateChange, table, nRow);
        }

        void Tell(UserDelegate listeners, GameTable table, int row)
        {
            if (GetItem(GetKey(table, row)) is { } step)
                listeners.ExecuteCalls([step]);
        }
    }

    public partial class CRoleObject
    {
        [RoleTable(DataViewRecordNameDefine.FrontPayAwardRec)]
        public FrontPayAwardRecordData frontPayAwardRecordData { get; } = new();
    }
}

namespace Vela.RedPoint
{
    /// <summary>The reward of a payment waits.</summary>
    public sealed class FirstChargeRPNode : RoleRPNode
    {
        protected override IEnumerable<IChanging> Follows(CRoleObject role) => [role.frontPayAwardRecordData];
        protected override bool IsRed(CRoleObject role) => role.frontPayAwardRecordData.HasAward();
    }
}
