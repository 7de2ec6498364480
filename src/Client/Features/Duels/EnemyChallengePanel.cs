/*
 * Runs the page of a revenge duel and the page that shows its outcome. ShowFace switches between
 * choosing an enemy, being asked and waiting. A choice goes from SelecteEnemy through the server's
 * answer to OnEnemyInfoCallBack, which unlocks the confirm button; OnConfirm sends the challenge
 * and OnChallenge starts the wait. In the other direction ReveiveChallenge stores the challenger
 * and Answer replies. Both ways end in OnLeave, which refuses a challenge still unanswered and
 * calls off a wait, so closing the page counts as an answer.
 */
namespace Vela.Client;

/// <summary>Whom to take revenge on, and what somebody says who wants revenge on the role. Opened with nothing, with a challenge, or with a name.</summary>
public sealed class EnemyChallengePanel : PanelLogic
{
    /// <summary>The first parameter.</summary>
    public const int Chosen = 1, Challenged = 2;
    /// <summary>
    /// The first counts for the side that is asked, the second for the side that asks; both hide
    /// the page at the end.
    /// </summary>
    const string AnswerTimer = "ChallengeCountDown", WaitTimer = "ChallengeCountDown2";

    /// <summary>
    /// Collects one answer. It is replaced with each query and each finished answer, so that the
    /// next one starts empty.
    /// </summary>
    ThirdRoleBaseInfo baseInfo = new();
    /// <summary>
    /// challenger is filled only while a challenge is unanswered. _asked is the name last queried,
    /// currentName the same name once its answer has come, and _challenged the one a challenge was
    /// sent to.
    /// </summary>
    string challenger = "", currentName = "", killTime = "", _asked = "", _challenged = "";
    bool _waits;

    protected override bool ComesByItself => challenger.Length > 0;

    void Bind(string name, Action action) => BindButton(Child<Button>(name), action);

    public override void OnInit()
    {
        base.OnInit();
        Bind("Help", () => Show("CloseEnemyChallengeHelp", true));
        Bind("CloseEnemyChallengeHelp", () => Show("CloseEnemyChallengeHelp", false));
        Bind("CloseEnemyListGroup", () => Show("EmemyListPopup", false));
        Bind("CloseBtn", HideSelf);
        Bind("EmemyListBtn", () => Show("EmemyListPopup", true));
        Bind("ConfirmBtn", () =>
        {
            if (currentName.Length > 0)
                OnConfirm(currentName);
        });
        Bind("AcceptBtn", () => Answer(1));
        // Needs no reply of its own: hiding leads to OnLeave, which sends the 0.
        Bind("RefuseBtn", HideSelf);
    }

    /// <summary>
    /// Wipes the names of the last use. ReveiveChallenge must therefore run after this, or its
    /// challenger would be lost and never get a reply.
    /// </summary>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(GameSceneManager.mSceneChanged, OnSceneChange);
        Listeners.Add(MessageHandler.queryRoleInfoDelegate, args =>
        {
            if (args is [ValueList page])
                UpdateEmenyInfo(page);
        });
        (challenger, currentName) = ("", "");
        ShowFace(isAsked: showParams is [Challenged, ..], waits: false);
        SetMyName();
        SetEnemyInfo("", "", "–");
        if (showParams is [Challenged, ..])
            return;
        if (Role is not { } role)
            return;
        Follow(() => UpdateGrid(role.enemyRecord), role.enemyRecord);
        UpdateGrid(role.enemyRecord);
        // A name passed in wins, though an empty one selects nobody. Otherwise it is the first of
        // the record, which the reversed list has at its end.
        if (showParams is [Chosen, string name])
            SelecteEnemy(name);
        else if (role.enemyRecord.GetData().Values.FirstOrDefault() is { } first)
            SelecteEnemy(first.name);
    }

    /// <summary>One of three: the role chooses, it is asked, or it waits.</summary>
    void ShowFace(bool isAsked, bool waits)
    {
        _waits = waits;
        Write("Challenge", ""); // of an earlier one
        // With both flags false the role chooses. A wait hides CloseBtn, and NoEnemies starts
        // hidden on every face until UpdateGrid finds the record empty.
        foreach (var (name, shown) in (ReadOnlySpan<(string, bool)>)
        [
            ("ConfirmBtn", !isAsked && !waits), ("EmemyListBtn", !isAsked && !waits), ("EmemyListPopup", false), ("CloseEnemyChallengeHelp", false), ("AcceptBtn", isAsked), ("RefuseBtn", isAsked),
            ("ResponseTime", isAsked || waits), ("BeChallenge", isAsked), ("Challenge", waits), ("CloseBtn", !waits), ("NoEnemies", false),
        ])
            Show(name, shown);
    }

    void SetMyName()
    {
        if (Role is not { } role)
            return;
        Write("MyName", role.Name);
        Write("MyLevel", $"Lv.{role.mLevel}");
        Write("MyFightNum", role.ReadInt("BattleAbility").ToString());
        RoleModel.Show(Child<UISceneBox>("LBG"));
    }

    void SetEnemyInfo(string name, string level, string power)
    {
        Child<Button>("ConfirmBtn").interactable = name.Length > 0;
        Write("EnemyMainName", name);
        Write("EnemyMainLevel", level);
        Write("EnemyMainFightNum", power);
    }

    // Whom

    void UpdateGrid(EnemyRecordData enemies)
    {
        FriendRecordItem[] rows = [.. enemies.GetData().Values.Reverse()];
        Show("NoEnemies", rows.Length == 0);
        Child<LoopList>("EnemyGroup").Show(rows, (row, enemy) =>
        {
            row.Write("EnemyName", enemy.name);
            row.Write("FightNum", enemy.power.ToString());
            BindButton(row.sceneObject.Get<Button>(), () =>
            {
                Show("EmemyListPopup", false);
                if (enemy.name != currentName)
                    SelecteEnemy(enemy.name);
            });
        });
    }

    /// <summary>The server knows how strong this one is. Until it has answered nobody can be challenged.</summary>
    public void SelecteEnemy(string name)
    {
        if (name.Length == 0)
            return;
        (baseInfo, _asked, currentName) = (new(), name, "");
        SetEnemyInfo("", "", "–");
        MessageHandler.OnLogicQueryPlayer(name);
    }

    public void UpdateEmenyInfo(ValueList page) => baseInfo.UpdataInfo(page, OnEnemyInfoCallBack);

    /// <summary>
    /// Two quick picks, A and then B: the answer about A finds _asked at B and is dropped, so the
    /// button unlocks for B alone.
    /// </summary>
    void OnEnemyInfoCallBack()
    {
        var (who, look) = (baseInfo.mRoleInfo, baseInfo.mRoleModel);
        baseInfo = new();
        if (who.PropName != _asked)
            return; // others ask about players, too
        currentName = who.PropName;
        SetEnemyInfo(who.PropName, $"Lv.{who.PropLvl}", who.PropPower.ToString());
        look.Show(Child<UISceneBox>("RBG"), who.PropSex, who.PropJob);
    }

    /// <summary>
    /// Turns away a name that revengeRecordData holds already, then asks the player. The items are
    /// checked when the box calls back, so their number is that of the moment, and the name stays
    /// the one passed in even if the selection changes meanwhile.
    /// </summary>
    public void OnConfirm(string name)
    {
        if (Role?.revengeRecordData.GetData().ContainsKey(name) == true)
        {
            SystemText.ShowNoneSystemText("EnemyChallengePanel_CantChallengeSame", 2);
            return;
        }
        SystemPrompt.ShowMsgBox("", Local("EnemeyChallengTip"), PromptType.Style.CANCEL_OK, _ =>
        {
            if (Role?.HaveEnoughItem(GameConfigManager.GetStrVal("EnemyChallengItemId"), GameConfigManager.GetIntVal("EnemyChallengItemNum"), jumpTo: true) == true)
                MessageHandler.ChallengeEnemy(_challenged = name);
        }, sureText: "573");
    }

    /// <summary>The other one has been asked.</summary>
    public void OnChallenge()
    {
        // Has to come before the text, because ShowFace empties Challenge.
        ShowFace(isAsked: false, waits: true);
        Write("Challenge", Local("EnemyChallengePanel_Waits", _challenged));
        Count(WaitTimer, CRoleObject.RevengeArenaConfig?.ChallengeAnswerTime ?? 0);
    }

    /// <summary>The other one doesn't come.</summary>
    public void StopWaiting()
    {
        if (_waits)
            HideSelf();
    }

    // Somebody wants revenge

    public void ReveiveChallenge(int answerTime, string name, long time)
    {
        ShowFace(isAsked: true, waits: false);
        challenger = name;
        SelecteEnemy(name);
        killTime = UtilTools.ConvertSecsToSecend(time);
        Write("BeChallenge", Local("EnemyChallengePanel_ReceiveChallenge_Text", killTime, name, name));
        // Whole seconds, rounded down: 15500 gives 15, and anything from 0 to 999 gives 0.
        Count(AnswerTimer, answerTime / 1000);
    }

    /// <summary>Only the first answer counts: the page that closes afterwards says nothing more.</summary>
    void Answer(int answer)
    {
        if (challenger.Length == 0)
            return;
        // Emptied before the reply, so that after an acceptance the Answer(0) in OnLeave finds
        // nothing left to say.
        challenger = "";
        Role?.ReplyChallenge(answer);
        if (answer == 1)
            ShowFace(isAsked: false, waits: true);
    }

    /// <summary>
    /// With 1 left the text is still written; at 0 the page hides, which for an unanswered
    /// challenge sends a refusal through OnLeave.
    /// </summary>
    void Count(string timer, int seconds) => TimerManager.AddTimerCount(timer, seconds, (left, _) =>
    {
        if (left >= 1)
            Write("ResponseTime", Local("EnemyChallengePanel_ResponseTime", left));
        else
            HideSelf();
    });

    protected override void OnLeave()
    {
        Answer(0);
        if (_waits)
            Role?.EndChallenge();
        // A timer left running would go on writing to the page, and could hide it after it was
        // opened anew.
        TimerManager.Destroy(AnswerTimer);
        TimerManager.Destroy(WaitTimer);
        foreach (var side in (ReadOnlySpan<string>)["LBG", "RBG"])
            Instance.Get<AssemblerControl>()!.DestoryUIModel(Child<UISceneBox>(side), AssemblerControl.LoadModelEnum.ThirdRole, destroyRoot: true);
    }

    void OnSceneChange(Args? args)
    {
        if (args is [true, ..])
            HideSelf();
    }
}

/// <summary>How a revenge went.</summary>
public sealed class EnemyChallengeOverPanel : PanelLogic
{
    public override void OnInit() => BindButton(Child<Button>("Back"), HideSelf);

    /// <param name="showParams">1 for a victory, and whether it was the role that wanted revenge.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Arguments of another shape give -1, which shows neither frame and no prizes.
        var (result, isRevenger) = showParams is [int won, bool wanted, ..] ? (won, wanted) : (-1, false);
        Show("WinFrame", result == 1);
        Show("FailFrame", result == 0);
        Show("Prizes", result == 1 && isRevenger);
        if (result == 1 && isRevenger && CRoleObject.RevengeArenaConfig is { } config)
            Child<ItemRow>("Awards").Show(UtilsItem.ConvertToList(TemplateUtilTools.IntParse(config.RevengeWinReward), 1, 1, 1, 1));
    }
}
