namespace Vela.Client;

/// <summary>
/// The flags that a guild can have. Opened with a flag it is for a guild that is being founded, and <see cref="UnionListPanel"/> gets the choice;
/// with nothing it is for the own guild.
/// </summary>
public sealed class UnionChangeFlagPanel : PanelLogic
{
    readonly List<SceneObject> _flags = [];
    int curSelectIconIndex;
    bool _isForNewGuild;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_ChangeFlag"), Confirm);
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        foreach (var (index, icon) in GameConfigManager.GetStrVal("GuildIcons").Split(',').Index())
        {
            var entry = EngineObject.Copy(Child("FlagItem"));
            entry.transform.AttachTo(Child("Content").transform);
            entry.SetActive(true);
            BindIcon(entry.FindChild<UIImage>("Image"), icon);
            BindButton(entry.FindChild<Button>("Image"), () => Choose(index), ButtonAniType.none);
            _flags.Add(entry);
        }
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _isForNewGuild = showParams is [int];
        Choose(showParams is [int flag] ? flag : Role?.curGuildFlag ?? 0);
        foreach (var (index, entry) in _flags.Index())
            entry.FindChild("CurTip")!.SetActive(index == curSelectIconIndex);
    }

    void Choose(int index)
    {
        curSelectIconIndex = index;
        var mark = Child("Select").transform;
        mark.AttachTo((_flags.ElementAtOrDefault(index) ?? _flags[0]).transform);
        mark.SetAsFirstSibling(); // behind the flag
    }

    void Confirm()
    {
        if (!_isForNewGuild)
            MessageHandler.OnLogicChangeGuildIdentifying(curSelectIconIndex);
        else if (UIManager.GetPanelScript<UnionListPanel>() is { } list)
            list.CurSelectFlagID = curSelectIconIndex;
        HideSelf();
    }
}
