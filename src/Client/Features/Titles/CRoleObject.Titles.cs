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
    partial void UnInitTitle()
    {
        titleRecordData.UnRegistCallback(OnTitleItemChange);
        TimerManager.Destroy(NewTitleTimer);
        _newTitles.Clear();
    }

    const string NewTitleTimer = "NewTitle";
    /// <summary>A new level and more power are told in large words first, at the same place.</summary>
    const float SecondsOfWords = 3;

    /// <summary>Those that the player hasn't heard of, by their ids: one may end before.</summary>
    readonly Queue<int> _newTitles = [];

    void OnTitleItemChange(RecordMode mode, int id, TitleRecordItem? title)
    {
        if (mode != RecordMode.ADD)
            return;
        _newTitles.Enqueue(id);
        TimerManager.AddTimerRepeat(NewTitleTimer, SecondsOfWords, _ => ShowNewTitle());
    }

    /// <summary>Tells of the next new title. While the camera is out, the role fights or another title is told, it waits.</summary>
    public void ShowNewTitle()
    {
        if (TakePhotoPanel.bTakePhoto || IsInFight || UIManager.HasPanel<GetTitlePanel>() || UIManager.IsComing<GetTitlePanel>())
            return;
        while (_newTitles.TryDequeue(out var id))
            if (GetTitleRecordItem(id) is { } title)
            {
                UIManager.CreatePanel<GetTitlePanel>(true, [title]);
                return;
            }
        TimerManager.Destroy(NewTitleTimer);
    }
}

public static partial class MessageHandler // titles
{
    const int EquipTitleMsg = 0;

    /// <summary>Has the role wear a title that it holds.</summary>
    public static bool EquipTitle(int id) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_TITLE, [EquipTitleMsg, id]);
}
