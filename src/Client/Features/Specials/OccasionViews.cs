/*
 * Draws the views of four kinds of special activity: more experience in scenes, a call to go
 * somewhere, bosses for a while, and gold for more gold, with a row for the records of the last. A
 * view keeps just the number of its activity and looks the data up through OPAManager when it
 * draws or a button is pressed, so that a missing activity draws or does nothing. Callbacks that
 * report a change lead back into drawing. What the server must decide goes out through Ask, and
 * the answer comes back by a callback of the role.
 */
using static Vela.Client.OPActivityType;

namespace Vela.Client;

/// <summary>More experience in some scenes.</summary>
public sealed class OPADoubleExperienceView : OPAViewBase
{
    public override void OnOpen(Args? args)
    {
        // The base puts the number from args into activityID, and Draw finds its data by that, so
        // the base goes first.
        base.OnOpen(args);
        Draw();
    }

    protected override void OnOPADataChange(Args? args)
    {
        // The base also calls this with just the number when the activity's row changes, so only
        // the first value is compared. News of other activities is passed over.
        if (args is [int id, ..] && id == activityID)
            DrawSoon(Draw);
    }

    void Draw()
    {
        if (OPAManager.GetOPAData<OPADoubleExpData>(activityID) is not { } data)
            return;
        // Each draw may start the countdown anew: the base destroys the timer of the last one
        // before it adds another.
        SetActivityTimeDown(data);
        Write("Text", data.ActivityDesc);
        Write("Text_Rate", Local("813", data.ExpRaid));
        Write("Text_Scenes", string.Join(", ", data.SceneIDs.Select(static scene => GetString(scene, StringType.SceneName))));
    }
}

/// <summary>A call to go somewhere.</summary>
public sealed class OPANormalParticipateView : OPAViewBase
{
    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), Go);
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // Without data the text is emptied, and SetActivityTimeDown returns at once on null.
        Write("Content", OPAManager.GetOPAData<OPANormalParticpateData>(activityID)?.ActivityDesc ?? "");
        SetActivityTimeDown(OPAManager.GetOPAData<OPANormalParticpateData>(activityID));
    }

    void Go()
    {
        if (OPAManager.GetOPAData<OPANormalParticpateData>(activityID) is not { } data)
            return;
        // The type decides how ParamStr is read: as an address to open, or as the key of a
        // FuncRecData template that names the way. Another type, or a key without a template, does
        // nothing.
        if (data.Type == (int)NormalParticipateType.URL)
            Device.OpenAddress(data.ParamStr);
        else if (data.Type == (int)NormalParticipateType.FUNCREC && TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(data.ParamStr) is { } way)
            Role?.GoToEvent(way, []);
    }
}

/// <summary>Bosses for a while: the one that suits the role with what it brings, and a list of all of them, each with the way there.</summary>
public sealed class OPALimitBossView : OPAListView<OPALimitBossData, OPALimitBossData.BossItemInfo>
{
    const float NearEnough = 2, Scatter = 1.5f;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Button"), () => ShowAll(true));
        // The list is itself a button: a press on it hides it, as the close button does.
        BindButton(Child<Button>("BossListView"), () => ShowAll(false), ButtonAniType.none);
        BindButton(Child<Button>("BtnBossViewClose"), () => ShowAll(false));
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        // The list would otherwise still be shown at the next opening.
        ShowAll(false);
    }

    void ShowAll(bool shown) => Show("BossListView", shown);

    protected override string ListName => "BossItemParent";

    protected override IEnumerable<OPALimitBossData.BossItemInfo> Entries(OPALimitBossData data) => data.dicBossItemInfos.Values;

    protected override void OnDraw(OPALimitBossData data)
    {
        // There is none only when the activity has no bosses at all. With bosses from levels 10,
        // 20 and 30, a role of level 25 gets the one from 20, and a role of level 5 the one from
        // 10.
        if (data.GetSuitableBoss() is not { } boss)
            return;
        FillBoss(Names, "Suitable", boss);
        ShowItems(Names, "Content", boss.Reward);
    }

    /// <summary>
    /// Rows name their children without a prefix, as "TxtName", where the view itself has
    /// "SuitableTxtName". That lets one method fill both.
    /// </summary>
    protected override void Fill(UICommonBind row, OPALimitBossData.BossItemInfo boss) => FillBoss(row, "", boss);

    /// <param name="which">What the names of the children begin with.</param>
    void FillBoss(UICommonBind names, string which, OPALimitBossData.BossItemInfo boss)
    {
        names.Write(which + "TxtName", GetString(boss.BossID, StringType.NpcName));
        // The casts cut the fraction off: a position of 12.9 is shown as 12.
        names.Write(which + "TxtScene", Local("SpecialBossPlace", boss.Level, GetString(boss.SceneID.ToString(), StringType.SceneName), (int)boss.PosX, (int)boss.PosZ));
        // BossID must be a whole number written as text, since int.Parse throws on anything else.
        // An unknown number gives no picture.
        BindIcon(names.Get<UIImage>(which + "Icon"), NpcData.GetTpl(int.Parse(boss.BossID))?.sPicture);
        var go = names.Get<Button>(which + "BtnGo")!;
        go.ShowOver(boss.BossState == 1 ? Local("SpecialBossFell") : null);
        BindButton(go, () => Go(boss));
    }

    /// <summary>It flies there, lands, and fights by itself.</summary>
    void Go(OPALimitBossData.BossItemInfo boss)
    {
        // SetBossInfo changes the state in the same object that the button holds, so a boss may
        // have fallen since the row was drawn. It is asked again here.
        if (boss.BossState == 1 || Role is not { } role)
            return;
        sceneObject.GetInParent<PanelLogic>()?.HideSelf();
        role.AutoMove(boss.SceneID.ToString(), boss.PosX, 0, boss.PosZ, NearEnough, () =>
        {
            MessageHandler.OnRequestBranchScene(1);
            Role?.FlyOff(CRoleObject.ForceHangUp); // another object by now, if the way led into another scene
        }, Scatter, CRoleObject.AutoMoveMode.PLANE);
    }
}

/// <summary>Gold for more gold.</summary>
public sealed class MakeMoneyView : OPAViewBase
{
    const string LastTry = "744";
    const int Rate = 160014, Won = 160015, TreeEffect = 34105, LuckEffect = 34079;

    SceneObject? effect_Tree;
    /// <summary>
    /// Belongs to the tree effect that is still on its way; effect_Tree holds it once it has come.
    /// </summary>
    Ticket? _effect;

    MakeMoneyInfo? Data => OPAManager.GetOPAData<MakeMoneyInfo>(activityID);
    bool Runs => Role?.CheckOPAOpen1(activityID) == true;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("btn_MakeMoney"), Try);
        BindButton(Child<Button>("btn_Help"), static () => UIManager.CreatePanel<CommonExplanation>(true, ["MakeMoney"]));
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // A change of what was paid is listened to twice: here to draw the numbers, and below to
        // show the luck effect.
        Follow(Draw, Role?.onGetMakeMoneyInfo, Role?.onGetMakeMoneyRecords, Role?.onMakeMoneyChargeUpdate);
        Listeners.Add(Role?.onGetMakeMoneySuccess, OnGetMakeMoneySuccess);
        Listeners.Add(Role?.onMakeMoneyChargeUpdate, _ => ShowEffect(LuckEffect, null));
        // The effect comes by callback, perhaps after the view has been left. Each opening renews
        // the ticket and leaving closes it, so an effect whose ticket can't be taken is destroyed
        // at once instead of staying with no one to remove it.
        var ticket = Ticket.Renew(ref _effect);
        ShowEffect(TreeEffect, effect =>
        {
            if (ticket.Take())
                effect_Tree = effect;
            else
                UtilTools.DestroyEffect(effect, 0);
        });
        Draw();
    }

    protected override void OnLeave()
    {
        base.OnLeave();
        // Closing the ticket deals with an effect still to come, and the next line with one that
        // is there. The field is then emptied so that a later leave doesn't destroy the same
        // object again.
        _effect?.Close();
        UtilTools.DestroyEffect(effect_Tree, 0);
        effect_Tree = null;
    }

    /// <summary>Before the coin.</summary>
    void ShowEffect(int effect, Action<SceneObject>? shown) =>
        UtilTools.InstantiateUIEffect(Child("root_Effect"), effect, 1, default, (UIManager.GetPanelScript<SplendidActivityPanel>()?.UIFlag ?? -1) + 1, shown);

    void Draw()
    {
        if (Data is not { } data)
            return;
        SetActivityTimeDown(data);
        Write("Tex_Introduce", data.ActivityDesc);
        // Tries left of all: 5 in total with 2 made reads "3/5".
        Write("txt_Times", $"{data.actTotalTimes - data.actJoinTimes}/{data.actTotalTimes}");
        Write("txt_Cost", data.actCost.ToString());
        // What is still to be paid before a try is allowed: a limit of 500 with 200 paid gives
        // 300. Zero or less means that the limit is met.
        var lacks = data.actChargeLimit - data.actCharge;
        // The order matters: one that doesn't run has no tip, and used-up tries come before a
        // missing payment, which would no longer help.
        Write("txt_Tip", !Runs ? "" : data.actJoinTimes >= data.actTotalTimes ? Local(LastTry) : lacks > 0 ? Local("717", lacks) : "");
        // The button stays while payment is lacking, because pressing it then offers the way to
        // pay.
        Show("btn_MakeMoney", Runs && data.actJoinTimes < data.actTotalTimes);
        // The last record comes first. Enumerable.Reverse is called by name since the list's own
        // Reverse would turn the stored records around in place.
        Child<LoopList>("scroll_Records").Show([.. Enumerable.Reverse(data.makeMoneyRecords)], static (MakeMoneyRecord row, MakeMoneyRecordParam record) => row.Open([record]));
    }

    void Try()
    {
        if (Data is not { } data || Role is not { } role)
            return;
        // The payment is checked before the gold. HaveEnoughMoney is told to show the tip itself,
        // so nothing follows here when it fails.
        if (data.actCharge < data.actChargeLimit)
            SystemPrompt.ShowMsgBox("", Local("717", data.actChargeLimit - data.actCharge), PromptType.Style.CANCEL_OK,
                static _ => UIManager.CreatePanel<VipPanel>(true, [(int)VipPanelScript.Recharge]), sureText: Local("573"));
        else if (role.HaveEnoughMoney(MoneyRecordData.CapitalType.CAPITAL_GOLD, data.actCost, jumpTo: true, completeCallBack: null, showTip: true))
            Ask(() => MessageHandler.OnLogicRequestOPAMakeMoney((int)OPACTIVITY_TYPE_MAKE_MONEY, activityID));
    }

    void OnGetMakeMoneySuccess(Args? args)
    {
        // Needs at least six values, of which the fourth is skipped. An answer for another
        // activity must not end this view's request.
        if (args is not [int id, float rate, int won, _, int total, int made, ..] || id != activityID)
            return;
        // Until this is called, Ask sends no further try.
        Request.End();
        Draw();
        ShowEffect(LuckEffect, null);
        SystemText.ShowNoneSystemText(Rate, [rate]);
        SystemText.ShowNoneSystemText(Won, [won]);
        if (made >= total)
            SystemText.ShowNoneSystemText(LastTry, 2);
    }
}

/// <summary>What somebody laid on the table, and took off it.</summary>
public sealed class MakeMoneyRecord : SubPanelLogic
{
    public override void OnOpen(Args? args)
    {
        // Anything but exactly one record leaves the text as it was.
        if (args is [MakeMoneyRecordParam record])
            Write("txt_Content", Local("SysInfo11051", record.playerName, record.costGold, record.gotGold));
    }
}
