/*
 * Lists finished revenges with a button to praise and one to watch each. OnOpen fills the list and
 * starts the countdown of the rest between praises; SayGood checks that same rest before it asks
 * the server, and Watch plays the film that belongs to the viewer's camp.
 */
namespace Vela.Client;

/// <summary>The revenges that players have had, for others to praise and to see again.</summary>
public sealed class SayGoodPanel : PanelLogic
{
    const int PraiseRest = 215;
    const string CoolDownTimer = "COOLDOWN_REVENGE_SAYGOOD";

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        var help = Child("CloseHelp");
        BindButton(Child<Button>("Help"), () => help.SetActive(true));
        BindButton(Child<Button>("CloseHelp"), () => help.SetActive(false));
        Write("Desc", Local("SayGoodPanel_Desc").Replace("\\n", "\n"));
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Show("CloseHelp", false);
        MessageHandler.AskForRevenges();
        // Shows the list held at present, without waiting for the one just asked for; InitScroll
        // can be called again with newer data.
        InitScroll(Role?.arenaListInfos ?? []);
        if (Role is { } role)
            Follow(ShowCD, role.skillCDData);
        ShowCD();
    }

    protected override void OnLeave() => TimerManager.Destroy(CoolDownTimer);

    public void InitScroll(List<ArenaListInfo> datas) => Child<LoopList>("ScrollView").Show(datas, (row, revenge) =>
    {
        foreach (var (name, text) in (ReadOnlySpan<(string, string)>)[("MyName", revenge.mName), ("EnemyName", revenge.eName), ("MyLevel", $"Lv. {revenge.mLevel}"), ("EnemyLevel", $"Lv. {revenge.eLevel}"), ("SayGoodCount", revenge.sayGoodCount.ToString())])
            row.Write(name, text);
        BindPhoto(row.Get<UIImage>("MyPhoto"), revenge.mName, "", revenge.mJob, revenge.mGender);
        BindPhoto(row.Get<UIImage>("EnemyPhoto"), revenge.eName, "", revenge.eJob, revenge.eGender);
        BindButton(row.Get<Button>("SayGoodBtn"), () => SayGood(revenge.ID), rest: 1);
        BindButton(row.Get<Button>("WatchBtn"), () => Watch(revenge));
    });

    static void Watch(ArenaListInfo revenge)
    {
        // Does nothing without a config or with a film of 0 or less. With BeHeadCG "501:502",
        // nation 1 gets 501 and the others 502.
        if (Role is not { } role || CRoleObject.RevengeArenaConfig?.FilmFor(role.Nation) is not (> 0 and var film))
            return;
        role.beHeadModel = revenge.eRoleModel;
        UIManager.HidePanel(nameof(SayGoodPanel));
        CRoleObject.Play(film);
    }

    public static void SayGood(string id)
    {
        // Without a role the comparison with null is false, so the request goes out.
        if (Role?.skillCDData.GetSkillCd(PraiseRest) > 0)
            SystemText.ShowNoneSystemText("sys_info_revenge_arena_failed4", 2);
        else
            MessageHandler.PraiseRevenge(id);
    }

    public void ShowCD()
    {
        var left = Role?.skillCDData.GetSkillCd(PraiseRest) ?? 0;
        TimerManager.CountDown(CoolDownTimer, left, Show);
        // Written at once, without relying on the countdown's first call. Part seconds round up,
        // so 2.3 shows as 3, and a negative rest shows as 0.
        Show((int)MathF.Ceiling(Math.Max(0, left)));
    }

    void Show(int seconds) => Write("CDText", Local("EnemyChallengePanel_CD", UtilTools.ConvertSecsToHours(seconds)));
}
