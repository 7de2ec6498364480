namespace Vela.Client;

public partial class CNpcObject // flags of guilds and battles, and what else has the colour of a side
{
    const string Area = "EModel_Flagarea", AskTimer = "AskToAttackFlag";

    /// <summary>Of a thing that belongs to nobody, to the role's side, to the other one.</summary>
    static readonly string[] SideColours = ["Zhanqi_bai", "Zhanqi_hong", "Zhanqi_lan"];

    int lastFlagEffectId;
    SceneObject? flagEffectObj;
    Ticket? _flagTicket;

    public override void OnAssembleReady(SceneObject? model)
    {
        base.OnAssembleReady(model);
        switch (mNpcInfo?.sScript)
        {
            case "FrontierAltarBoss":
                ShowSide();
                break;
            case "GenieFlagNpc" or GuildFlag:
                ChangeBattleFlag();
                break;
            case "GuildFlagNpc":
                ShowChild(Area, IsOfOwnGuild);
                AskToAttack();
                break;
        }
    }

    /// <summary>Once, players are asked whether to fight for flags of others: when the screen is there, as the flag may come before it.</summary>
    void AskToAttack()
    {
        if (bFlagNpc(this) && !IsOfOwnGuild)
            TimerManager.AddTimerRepeat(AskTimer, 1, AskNow);
    }

    void AskNow(Args? args)
    {
        if (mFBX != null && OnJudgeActive() && ObjectManager.mRole is { IsAttackGuildFlag: false } role)
        {
            if (role.mPlayerMainPanel.Alive() is not { } panel)
                return;
            if (!panel.flagAttackTip)
                Notices.Ask(NoticeKind.Asked, () => AskOnce(panel), static () => Flags.Any(static flag => !flag.IsOfOwnGuild));
        }
        TimerManager.Destroy(AskTimer);
    }

    static void AskOnce(PlayerMainPanel panel)
    {
        const string yes = "573";
        panel.flagAttackTip = true;
        SystemPrompt.ShowMsgBox("", Local("NightCity_FlagAttack"), PromptType.Style.CANCEL_OK, _ => FightForFlags(panel), sureText: yes);
    }

    static IEnumerable<CNpcObject> Flags => ObjectManager.mObjects.Values.OfType<CNpcObject>().Where(bFlagNpc);

    bool IsOfOwnGuild => mstrGuildName == ObjectManager.mRole?.mstrGuildName;

    static void FightForFlags(PlayerMainPanel panel)
    {
        panel.FightsForFlags = true;
        MessageHandler.SetAttackMode(1);
        foreach (var flag in Flags)
            flag.TellIfTarget();
    }

    /// <summary>Until the role fights for flags, its skills leave them alone.</summary>
    [NpcScript("GuildFlagNpc")]
    Action? FollowAttackMode(NpcTpl info)
    {
        var role = ObjectManager.mRole;
        BindPropManager.BindProp(role, "IsAttackGuildFlag", OnAttackModeChange, FirstCall: true);
        return () => BindPropManager.UnBindProp(role, "IsAttackGuildFlag", OnAttackModeChange);
    }

    void OnAttackModeChange(Core.IGameSceneObject? role) => TellIfTarget();

    protected override bool IsSpared => base.IsSpared ||
        bFlagNpc(this) && (IsOfOwnGuild || ObjectManager.mRole is not { IsAttackGuildFlag: true } && UIManager.GetPanelScript<PlayerMainPanel>() is not { FightsForFlags: true });

    void ShowChild(string name, bool show) => mFBX.Alive()?.FindRecursively(name).Alive()?.SetActive(show);

    /// <summary>0 for nobody's, 1 for the role's, 2 for the other one's.</summary>
    int GetColor() => Nation is not (1 or 2) ? 0 : Nation == ObjectManager.mRole?.Nation ? 1 : 2;

    void ShowSide()
    {
        for (var side = 0; side < SideColours.Length; side++)
            ShowChild(SideColours[side], side == GetColor());
    }

    protected override void OnPropNationChange(string name)
    {
        base.OnPropNationChange(name);
        if (mNpcInfo?.sScript == "FrontierAltarBoss")
            ShowSide();
    }

    /// <summary>The flag of a battle glows for those who hold it.</summary>
    public void ChangeBattleFlag()
    {
        if (mFBX == null)
            return;
        var level = BattleColorLevel.None;
        FindFlagLevel(ref level);
        if (SkinnedMeshRenderers is [var cloth, ..])
            cloth.material?.SetColor("_SelfIllumColor", GetFlagColor(level));
        var isTaken = level != BattleColorLevel.None;
        FindWhetherTaken(ref isTaken);
        ShowChild("Nobodys", !isTaken);
        ShowChild("Ours", isTaken && level is (BattleColorLevel.FirstOwn or BattleColorLevel.SecOwn));
        ShowChild("Theirs", isTaken && level is (BattleColorLevel.FirstEnemy or BattleColorLevel.SecEnemy));
        var effect = GetFlagColorEffect(isTaken ? level : BattleColorLevel.None);
        if (effect == lastFlagEffectId)
            return;
        HideFlagEffect();
        lastFlagEffectId = effect;
        var ticket = Ticket.Renew(ref _flagTicket);
        Effects.CreateEffect(effect, mFBX, Position, hasWeight: true, shown =>
        {
            if (ticket.Take())
                flagEffectObj = shown;
            else
                Effects.DestroyEffect(effect, shown);
        });
    }

    /// <summary>The battle knows who holds the flag.</summary>
    partial void FindFlagLevel(ref BattleColorLevel level);
    /// <summary>A flag may lean to a side that hasn't taken it yet.</summary>
    partial void FindWhetherTaken(ref bool isTaken);

    void HideFlagEffect()
    {
        _flagTicket?.Close();
        Effects.DestroyEffect(lastFlagEffectId, flagEffectObj);
        (flagEffectObj, lastFlagEffectId) = (null, 0);
    }
}

public partial class CRoleObject
{
    /// <summary>It fights for the flags of guilds.</summary>
    public bool IsAttackGuildFlag => ReadInt("IsAttackGuildFlag") == 1;
}

public partial class PlayerMainPanel
{
    /// <summary>The player has been asked whether to fight for flags.</summary>
    public bool flagAttackTip { get; set; }
    /// <summary>The player has said yes, whether or not the server keeps that.</summary>
    internal bool FightsForFlags { get; set; }
}

public static partial class MessageHandler
{
    /// <param name="flag">1 to fight for flags of other guilds.</param>
    public static void SetAttackMode(int flag) => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_GUILD_FLAG, [(int)GuildFlagC2SMsg.GF_C2S_MSG_IS_ATTACK_FLAG, flag]);
}
