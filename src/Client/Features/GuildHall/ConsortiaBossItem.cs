/*
 * Shows one boss as a card, in two steps. OnOpen writes what the client's own tables know of the
 * boss, from its name to its figure, and ends locked. OnRefresh then either unlocks the card with
 * the kill times and the choice that the server has told, or locks it again. Items and figure are
 * borrowed, so Clear gives them back both before another boss is shown and when the card is left.
 */
namespace Vela.Client;

/// <summary>
/// The card of a boss. Opened with its number, refreshed with its <see cref="GuildBossInfo"/> and the <see cref="BossState"/>; without
/// them it is locked.
/// </summary>
public sealed class ConsortiaBossItem : SubPanelLogic
{
    const int Place = 1;
    /// <summary>
    /// Stands in for a missing name and for a time of 0 alike.
    /// </summary>
    const string Nobody = "118";

    readonly List<NormalItem> listNormalItems = [];

    /// <summary>Whom it shows; 0 for nobody.</summary>
    internal int bossID { get; private set; }

    public override void OnInit()
    {
        base.OnInit();
        // The number is read at the click and not here, so this one binding serves whatever boss
        // the card shows later.
        BindButton(Child<Button>("Button"), () => MessageHandler.OnLogicGuildBossSet(bossID), rest: 1);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        Clear();
        if (args is not [int id] || TemplateManager.GetTemplateData<GuildBossData>()?.GetTemplate(id) is not { } boss)
            return;
        bossID = id;
        var npc = NpcData.GetTpl(id);
        Write("Txt_BossName", GetString(id, StringType.NpcName));
        Write("Txt_lv", Local("49", npc?.Level ?? 0));
        Write("TextCost", boss.ConsumeCapital.ToString());
        Write("Txt_Lock", GetString(id, StringType.BossUnLock));
        foreach (var thing in UtilsItem.ConvertToList(boss.Preview, 1, 1, 1, 1))
            if (UIManager.CreateNormalItem(thing.itemInfo, 0, tip: true) is { } cell)
            {
                cell.transform.AttachTo(Child("Content").transform);
                listNormalItems.Add(cell);
            }
        Lock();
        // A boss without a row in NpcData shows level 0 and asks for avatar 0; where no look is
        // found, the card stays without a figure.
        if (AvatarData.GetTpl(npc?.AvatarId ?? 0) is { } look)
            Instance.Get<AssemblerControl>()!.LoadUIModelByResPath(AssemblerControl.LoadModelEnum.Default, AssemblerControl.LEVELSTAGE, Place, Child<UISceneBox>("Box"),
                UtilTools.GetResourceAssetPath(look.Bone), null, isChangeRot: true);
    }

    void Lock()
    {
        foreach (var part in (ReadOnlySpan<string>)["GuildMinText", "ServerMinText", "Txt_name"])
            Write(part, Local(Nobody));
        Show("Img_Lock", true);
        Show("Facts", false);
        Show("BossDieText", false);
        Show("Button", false);
    }

    public override void OnRefresh(Args? args)
    {
        // An empty list fails this pattern too. The panel sends one for a boss that the server
        // hasn't listed.
        if (args is not [GuildBossInfo info, BossState state])
        {
            Lock();
            return;
        }
        Write("GuildMinText", Time(info.GuildKillTime));
        Write("ServerMinText", Time(info.ServerkillTime));
        Write("Txt_name", info.ServerKillname.Length > 0 ? info.ServerKillname : Local(Nobody));
        Show("Img_Lock", false);
        Show("Facts", true);
        Show("Button", true);
        var isChosen = info.Selected == 1;
        Child<Button>("Button").interactable = !isChosen;
        Write("Txt_btn", (isChosen ? Local("486") : "") + Local("485"));
        Write("BossDieText", Local("861"));
        // The state belongs to the guild's fight and comes to all cards alike, so only the chosen
        // boss may show it.
        Show("BossDieText", isChosen && state == BossState.GUILD_BOSS_BE_KILLED);
    }

    static string Time(int seconds) => seconds == 0 ? Local(Nobody) : UtilTools.ConvertSecsToHours(seconds);

    protected override void OnLeave()
    {
        Clear();
        // With 0 here the panel finds another number the next time and opens the card anew, which
        // brings back the figure that Clear has removed.
        bossID = 0;
    }

    void Clear()
    {
        foreach (var cell in listNormalItems)
            UIManager.RecycleNormalItem(cell);
        listNormalItems.Clear();
        Child<UISceneBox>("Box").ClearModels(destroyRoot: true);
    }
}
