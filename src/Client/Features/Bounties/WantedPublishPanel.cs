/*
 * Lets the player choose an enemy from the role's records and a sum of gold, then sends both as a
 * bounty request. OnOpen resets the choice to the first enemy and the smallest reward; a click on
 * a row replaces the target and redraws the list. A typed sum passes through OnMoneyWritten, which
 * limits it and writes the result back into the field. Confirm reads that field again, checks gold
 * and target, and sends after the message box has answered.
 */
using static Vela.Client.MoneyRecordData;

namespace Vela.Client;

/// <summary>Puts gold on the head of an enemy.</summary>
public sealed class WantedPublishPanel : PanelLogic
{
    const string Left = "Root/All/Left/All/";
    const float ClickRest = .8f;

    Text _target = null!, _description = null!, _nobody = null!;
    InputField _money = null!;
    List<FriendRecordItem> enemyRecordItems = [];
    string targetUid = "";
    int targetReward, minNum = 1;
    /// <summary>
    /// Time of the last typed sum that had to be changed. Negative infinity makes the difference in
    /// Confirm infinite, so the first click isn't held back.
    /// </summary>
    double _corrected = double.NegativeInfinity;

    public override void OnInit()
    {
        base.OnInit();
        (_target, _description, _money) = (ChildAt<Text>(Left + "Target/Text_Name"), ChildAt<Text>(Left + "Des/Text_Des"), ChildAt<InputField>(Left + "Money/Input"));
        _nobody = Child<Text>("Text_Null");
        BindButton(Child<Button>("CloseBtn"), HideSelf);
        BindButton(Child<Button>("Button_Close"), HideSelf);
        BindButton(ChildAt<Button>("Root/Button"), Confirm, coolTime: ClickRest);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        minNum = WantedConfigData.GetIntConfig("MinReward", minNum);
        (targetUid, _target.text) = ("", "");
        enemyRecordItems = Role?.enemyRecord.GetData().Values.ToList() ?? [];
        // The choice must come before ShowEnemies, because each row compares its id with targetUid
        // to show its mark.
        if (enemyRecordItems is [var first, ..])
            SeleceCallbeck(first);
        ShowEnemies();
        _nobody.sceneObject.SetActive(enemyRecordItems.Count == 0);
        _money.contentType = InputContent.Integer;
        Write(minNum);
        _money.onEndEdit.Add(OnMoneyWritten);
        Listeners.Add(Role?.moneyData, CapitalType.CAPITAL_GOLD, OnGold, now: true);
    }

    /// <summary>
    /// Pairs with the Add in OnOpen; without it each further opening would handle the same edit
    /// once more.
    /// </summary>
    protected override void OnLeave() => _money.onEndEdit.Remove(OnMoneyWritten);

    void OnGold(long gold) => _description.text = Local("WantedPublishPanel_Content", WantedConfigData.GetConfig("MinReward"), gold);

    // Whom

    void ShowEnemies() => ChildAt<LoopList>("Root/All/Right/Content/ScrollView").Show(enemyRecordItems, (names, enemy) =>
    {
        var row = names.sceneObject;
        row.FindChild<Text>("Text_Name")!.text = enemy.name;
        row.FindChild<Text>("Fight/Text_Fight")!.text = enemy.power.ToString();
        BindIcon(row.FindChild<UIImage>("Job"), UtilTools.GetJobIconSpriteName(enemy.job));
        row.FindChild("Select")!.SetActive(enemy.id == targetUid);
        BindButton(row.Get<Button>(), () =>
        {
            SeleceCallbeck(enemy);
            ShowEnemies();
        }, ButtonAniType.none);
    });

    void SeleceCallbeck(FriendRecordItem enemy) => (targetUid, _target.text) = (enemy.id, enemy.name);

    // How much

    void OnMoneyWritten(string text)
    {
        var amount = UtilTools.IntParse(text);
        if (amount < minNum)
        {
            SystemText.ShowNoneSystemText("WantedPublishPanel_LessThanLimiteNum", 2);
            amount = minNum;
        }
        // The gold limit is applied after the minimum and wins over it: with a minimum of 100 and
        // 60 gold, a typed 50 becomes 100 and then 60, and both messages appear.
        if (Role is { moneyData.MGold: var gold } && gold < amount)
        {
            SystemText.ShowNoneSystemText("WantedPublishPanel_YuanbaoNontEnough", 2);
            amount = (int)gold;
        }
        if (amount != UtilTools.IntParse(text))
            _corrected = Clock.RealTime;
        Write(amount);
    }

    void Write(int amount)
    {
        targetReward = amount;
        _money.text = amount.ToString();
    }

    void Confirm()
    {
        const double oneClick = .5;
        // After a correction at 10.0 s, a click at 10.3 s is dropped and one at 10.5 s goes
        // through.
        if (Clock.RealTime - _corrected < oneClick)
            return; // the click that ended the writing meant another amount
        targetReward = UtilTools.IntParse(_money.text);
        // Comparing with true also stops the request when there is no role, since null isn't true.
        if (Role?.HaveEnoughMoney(CapitalType.CAPITAL_GOLD, targetReward, jumpTo: true, completeCallBack: null, showTip: true) != true)
            return;
        else if (targetUid.Length == 0)
            SystemText.ShowNoneSystemText("WantedPublishPanel_WithoutTarget", 2);
        else
            SystemPrompt.ShowMsgBox("", Local("WantedPublishPanel_Checksure", targetReward, _target.text), PromptType.Style.CANCEL_OK, _ =>
            {
                MessageHandler.OnLogicWantedPublish(targetUid, targetReward);
                HideSelf();
            });
    }
}
