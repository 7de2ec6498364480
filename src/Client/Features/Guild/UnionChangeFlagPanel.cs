namespace Vela.Client;

/// <summary>
/// The flags that a guild can have. Opened with a flag it is for a guild that is being founded, and <see cref="UnionListPanel"/> gets the choice;
/// with nothing it is for the own guild.
/// </summary>
public sealed class UnionChangeFlagPanel : PanelLogic
{
    int curSelectIconIndex;
    bool _isForNewGuild;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_ChangeFlag"), Confirm);
        BindButton(Child<Button>("Btn_Close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _isForNewGuild = showParams is [int];
        curSelectIconIndex = showParams is [int flag] ? flag : Role?.curGuildFlag ?? 0;
        var (template, parent, mark) = (Child("FlagItem"), Child("Content").transform, Child("Select").transform);
        foreach (var (index, icon) in GameConfigManager.GetStrVal("GuildIcons").Split(',').Index())
        {
            var entry = EngineObject.Copy(template);
            entry.transform.AttachTo(parent);
            entry.SetActive(true);
            BindIcon(entry.FindChild<UIImage>("Image"), icon);
            entry.FindChild("CurTip")!.SetActive(index == curSelectIconIndex);
            if (index == curSelectIconIndex || index == 0)
                Mark();
            BindButton(entry.FindChild<Button>("Image"), () =>
            {
                Mark();
                curSelectIconIndex = index;
            }, ButtonAniType.none);

            void Mark()
            {
                mark.AttachTo(entry.transform);
                mark.SetAsFirstSibling(); // behind the flag
            }
        }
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
