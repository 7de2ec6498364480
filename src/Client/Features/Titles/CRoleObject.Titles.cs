namespace Vela.Client;

public partial class CRoleObject // its titles
{
    [RoleTable(DataViewRecordNameDefine.TitleRecordName)]
    public TitleRecordData titleRecordData { get; } = new();

    public TitleRecordItem? GetTitleRecordItem(int id) => titleRecordData.GetItem(id);

    /// <summary>How many titles of a <see cref="TitleGroup"/> it holds.</summary>
    public int GetTitleUnlockItemNumByType(int type) => titleRecordData.GetData().Keys.Count(id => TitleItemData.GetTpl(id)?.Type == type);

    /// <summary>The seconds that a title still lasts: 0 for one without end, -1 for one that the role doesn't hold.</summary>
    public int GetTitleValidTime(int id) => GetTitleRecordItem(id) switch
    {
        null => -1,
        { timeTitle: 0 } => 0,
        { } title => (int)UtilTools.GetRemainingTime(title.timeTitle) is not 0 and var left ? left : -1,
    };

    /// <summary>Those that the role holds already are no news.</summary>
    partial void InitTitle() => titleRecordData.RegistCallback(OnTitleItemChange);
    partial void UnInitTitle() => titleRecordData.UnRegistCallback(OnTitleItemChange);

    void OnTitleItemChange(RecordMode mode, int id, TitleRecordItem? title)
    {
        if (mode == RecordMode.ADD)
            Notices.Show<GetTitlePanel>(NoticeKind.Happened, () => ObjectManager.mRole?.GetTitleRecordItem(id) is not null ? [id] : null); // it may end before
    }
}

public static partial class MessageHandler // titles
{
    const int EquipTitleMsg = 0;

    /// <summary>Has the role wear a title that it holds.</summary>
    public static bool EquipTitle(int id) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TITLE, [EquipTitleMsg, id]);
}
