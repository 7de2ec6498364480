using static Vela.Client.AnswerFunctionTypes;

namespace Vela.Client;

public partial class CRoleObject // the guild's quiz: whoever stands beside the quiz master takes part
{
    public const string GUILDQUIZTIMEDOWN = "GUILDQUIZTIMEDOWN";
    const float NearQuizMaster = 10;
    /// <summary>The scene's property: when that comes, in the server's seconds.</summary>
    const string NextQuestion = "SendQuestionTime";

    double _questionEnds;

    /// <summary>The question that is asked now, 0 for none, and the seconds that are left for it.</summary>
    public int curGuildQuiz { get; private set; }
    public int guildQuizTime => Math.Max((int)Math.Ceiling(_questionEnds - Clock.RealTime), 0);
    public static int guildQuizNpcID => GameConfigManager.GetIntVal("GuildQuizNpcID");

    /// <summary>The role stands beside the quiz master.</summary>
    public bool BInGuildQuiz
    {
        get;
        set
        {
            field = value;
            CheckGuildQuiz();
        }
    }

    /// <summary>It takes part in the quiz of this hour.</summary>
    public bool bStartGuildQuiz => BInGuildQuiz && GetActivityState(GuildActivityMode.Quiz) == GuildActivityState.Open;

    static SpecStaticUnit? QuizMaster => SpecialCullingManager.taskNpcDic.GetValueOrDefault(guildQuizNpcID);

    /// <summary>Has the role notice when it comes to the quiz master.</summary>
    public void AddGuildQuizCheck()
    {
        var npc = GameConfigManager.GetIntVal("GuildQuizNpc");
        if (TargetPositionData.GetTpl(npc) is not { } place)
            LogHelper.Error($"Cant Find In TartgetPosition.xml {npc}");
        else if (place.SceneID == GameSceneManager.sceneID)
            CheckPosManager.Add(new(OnGround(new(place.PosX, place.PosY, place.PosZ)), OnNearQuizNpc, NearQuizMaster, null));
        GameSceneManager.ChangesOfScene(NextQuestion)?.Follow(static () =>
        {
            if (ObjectManager.mRole is { curGuildQuiz: 0 } role)
                role.CheckGuildQuiz();
        });
    }

    void OnNearQuizNpc(CheckPos check)
    {
        if (mPlayerMainPanel.Alive() is not { } main)
            return;
        if (check.isEnter)
            main.ShowGuildQuiz();
        else
            main.HideGuildQuiz();
    }

    public void StartGuildQuiz(int quizID, int timeDown)
    {
        (curGuildQuiz, _questionEnds) = (quizID, Clock.RealTime + timeDown);
        CheckGuildQuiz();
    }

    public void EndGuildQuiz()
    {
        StartGuildQuiz(0, 0);
        QuizPanel.ForgetQuestion();
    }

    /// <summary>Shows the question, or how long it takes until the next one.</summary>
    public void CheckGuildQuiz()
    {
        TimerManager.Destroy(GUILDQUIZTIMEDOWN);
        if (!BInGuildQuiz || !GameSceneManager.IsStationScene() || QuizMaster is not { } master)
        {
            StopGuildQuiz(); // the question stays open for whoever comes back
            return;
        }
        if (mPlayerHeadPanel.Alive() is null || TakePhotoPanel.bTakePhoto)
            return;
        if (curGuildQuiz == 0)
        {
            StopGuildQuiz();
            ShowQuizTimeDown();
            return;
        }
        Say(master, GetString(curGuildQuiz, StringType.Question));
        QuizPanel.ShowQuizPanel(curGuildQuiz, guildQuizTime, ANSWER_FUCTION_TYPE_GUILD);
        UIManager.HidePanel(nameof(ExaminationPanel));
    }

    void Say(SpecStaticUnit master, string text)
    {
        if (master.ins.Alive() is { } figure)
            mPlayerHeadPanel.Alive()?.ShowNpcBroadCast(guildQuizNpcID, text, figure);
    }

    public void StopGuildQuiz()
    {
        mPlayerHeadPanel.Alive()?.HideNpcBroadCast(guildQuizNpcID);
        QuizPanel.HideQuizPanel();
        SystemText.StopBarrage();
    }

    /// <summary>The quiz master stays behind, and with him what he says. Whoever comes back meets another figure.</summary>
    internal static void LeaveGuildQuiz()
    {
        TimerManager.Destroy(GUILDQUIZTIMEDOWN);
        UIManager.GetPanelScript<PlayerHeadPanel>()?.RemoveNpcBroadCast(guildQuizNpcID);
        SystemText.StopBarrage();
    }

    /// <summary>The quiz master says when he asks again.</summary>
    public void ShowQuizTimeDown()
    {
        var next = 0L;
        if (UtilTools.SynTimer)
            GameSceneManager.mScene?.QueryPropInt64(NextQuestion, ref next);
        TimerManager.CountDown(GUILDQUIZTIMEDOWN, next - UtilTools.GetSconds(), left =>
        {
            if (left > 0 && QuizMaster is { } master)
                Say(master, Local("173", left));
            else
                mPlayerHeadPanel.Alive()?.HideNpcBroadCast(guildQuizNpcID);
        });
    }
}
