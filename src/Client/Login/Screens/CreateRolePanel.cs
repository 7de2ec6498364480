/*
 * Drives the screen on which a new role gets its job, sex and name. The toggles of both rows end
 * in Choose, which stores the value and calls OnChooseCareer; that settles the sex, asks for a
 * name, fills the texts and, through OnClickSex, has the LoginLauncher show the figure while two
 * timers run. EndIntro, reached by timer or by skip button, brings the side controls back. OnInit
 * must have filled the toggle arrays before OnOpen switches one of them on, for that switch starts
 * the whole chain.
 */
namespace Vela.Client;

/// <summary>The player picks job and sex, sees the figure step forward, and gives it a name.</summary>
public sealed partial class CreateRolePanel : PanelLogic
{
    public delegate void RandomCallBack(string name);

    const string CreateRoleTimer = "CreateRoleTimer", PlayRoleTimer = "PlayRoleTimer";
    const string Leave = "CreateRolePanel_out", Return = "CreateRolePanel_in";
    const int JobsNotOpen = 500001, NameIsCut = 500002, RandomSound = 47, EnterSound = 2;

    /// <summary>
    /// Both count from 1, so the toggle of a value stands at value minus one; a _job of 0 means
    /// that none is chosen yet.
    /// </summary>
    int _job, _sex = 1;
    string _name = "";

    UIToggle[] _jobs = [], _sexes = [];
    UIToggle _decorated = null!;
    InputField _input = null!;
    SceneObject _left = null!, _right = null!, _offerSkip = null!, _skip = null!;

    public override Button? EnterButton => Child<Button>("BtnCreatRole");

    static Game Hub => Instance.Get<Game>()!;
    static LogicLogin Login => Hub.GetLogic<LogicLogin>(EmLogicType.EM_LOGIC_TYPE_LOGIN)!;
    static LoginLauncher Launcher => Instance.Get<LoginLauncher>()!;

    public override void OnInit()
    {
        base.OnInit();
        _jobs = [.. Enumerable.Range(1, 5).Select(job => Child<UIToggle>($"Job{job}"))];
        _sexes = [Child<UIToggle>("Toggle_Man"), Child<UIToggle>("Toggle_Woman")];
        _decorated = Child<UIToggle>("SymbolUIToggle");
        _input = Child<InputField>("UIInputField");
        (_left, _right) = (Child("LeftPart"), Child("RightPart"));
        (_offerSkip, _skip) = (Child("ShowSkipBtn"), Child("SkipBtn"));
        for (var i = 0; i < _jobs.Length; i++)
        {
            // Each pass needs its own copy: the lambdas would otherwise share i and see the value
            // it has after the loop.
            var job = i + 1;
            BindToggle(_jobs[i], on => Choose(on, ref _job, job), handler: () => Refuses(job));
        }
        for (var i = 0; i < _sexes.Length; i++)
        {
            var sex = i + 1;
            BindToggle(_sexes[i], on => Choose(on, ref _sex, sex));
        }
        BindButton(Child<Button>("BtnCreatRole"), CreateRoleAndEnterGame);
        BindButton(Child<Button>("BtnReturn"), static () =>
        {
            Login.NewRole = null;
            // Without a role there is nothing to choose from, so the way back leads to the login
            // screen, and leaving for that one ends the game connection.
            Launcher.ChangeStage(Hub.GetCore().GetRoleCount() < 1 ? LoginLauncher.LoginStage.LoginRole : LoginLauncher.LoginStage.ChooseRole);
        });
        BindButton(Child<Button>("BtnRandom"), () =>
        {
            SoundControl.PlayUIAudio(RandomSound);
            RandomNameU(_sex, _name, SetmInputNameValue, _decorated.isOn);
        });
        // The skip button appears only while the intro timer runs; once EndIntro has destroyed it,
        // the same press hides the button.
        BindButton(Child<Button>("ShowSkipBtn"), () => _skip.SetActive(TimerManager.IsHaveTimer(CreateRoleTimer)), ButtonAniType.none);
        BindButton(Child<Button>("SkipBtn"), EndIntro);
        _input.onValueChanged.Add(SetmInputNameValue);
        _input.onSubmit.Add(_ => EnterButton!.onClick.Raise());
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The panel may arrive after the player has moved on; then it must not start a figure or
        // timers.
        if (!LoginLauncher.IsIn(LoginLauncher.LoginStage.CreateRole))
        {
            HideSelf();
            return;
        }
        // The toggles carry 1 to 5, so with 0 even the job of the last visit counts as new in
        // Choose. Otherwise that job would return early there and no figure would show.
        _job = 0; // the figure of the last time is gone
        var (begun, core) = (Login.NewRole, Hub.GetCore());
        // A role begun earlier comes back only while no listed role bears its name; otherwise the
        // screen starts with the first job.
        if (begun is { } chosen && !Enumerable.Range(0, core.GetRoleCount()).Any(i => core.GetRole(i)!.Name == chosen.Name))
        {
            // The sex must be set before the job toggle, whose callback reads it, and the name
            // after it, because that callback asks for a random name.
            _sex = chosen.Sex;
            _jobs[chosen.Job - 1].SwitchToggleOn();
            SetmInputNameValue(chosen.Name);
        }
        else
            _jobs[0].SwitchToggleOn();
        // The first figure has the stage to itself from the first moment on.
        _left.SetActive(false);
        _right.SetActive(false);
    }

    protected override void OnLeave()
    {
        ServerAnswered();
        // Both timers call back into this panel and would move its controls after it has been
        // left.
        TimerManager.Destroy(CreateRoleTimer);
        TimerManager.Destroy(PlayRoleTimer);
    }

    static bool IsNotOpen(int job) => job is 2 or 3;

    static bool Refuses(int job)
    {
        if (IsNotOpen(job))
            SystemText.ShowNoneSystemText(JobsNotOpen, null);
        return IsNotOpen(job);
    }

    /// <summary>
    /// Only a toggle that goes on with a new value counts. With _job at 1, "on" for 4 stores 4 and
    /// changes the figure; "off" for 1, or "on" for 4 again, does nothing.
    /// </summary>
    void Choose(bool on, ref int chosen, int value)
    {
        if (!on || chosen == value)
            return;
        chosen = value;
        OnChooseCareer();
    }

    /// <summary>Another job or sex: another figure, with a name of its own.</summary>
    public void OnChooseCareer()
    {
        var sexes = RoleConfigData.GetSexByJob(_job);
        for (var i = 0; i < _sexes.Length; i++)
            _sexes[i].sceneObject.SetActive(sexes.Contains(i + 1));
        // A sex that the job doesn't have gives way to the first it has: _sex 2 with a list of
        // only 1 becomes 1. An empty list leaves _sex as it was, with both toggles hidden.
        if (sexes.Count > 0 && !sexes.Contains(_sex))
            _sex = sexes[0];
        // The toggle has to follow _sex, which may have been set without it, just above or in
        // OnOpen.
        _sexes[_sex - 1].SetIsOnSilently(true);
        RandomNameU(_sex, _name, SetmInputNameValue, _decorated.isOn);
        ShowJob();
        OnClickSex();
    }

    // The figure

    /// <summary>The figure shows what it can before the controls come back.</summary>
    public void OnClickSex()
    {
        Get<ClipPlayer>()?.Play(Leave);
        var seconds = RoleConfigData.GetTemplate(_sex, _job)?.PlayTime ?? 0;
        // Two timers of one length, because skipping ends only the first: the controls come back
        // at once, while the second still withdraws the offer to skip when the figure's full time
        // is over. A missing template gives 0 seconds.
        TimerManager.AddDelayTimer(CreateRoleTimer, seconds, _ => EndIntro());
        TimerManager.AddDelayTimer(PlayRoleTimer, seconds, _ => SetModelState(true));
        Launcher.CreateRole(_sex, _job);
        SetModelState(false);
    }

    void EndIntro()
    {
        // After a skip the timer must not bring the controls back a second time.
        TimerManager.Destroy(CreateRoleTimer);
        _left.SetActive(true);
        _right.SetActive(true);
        Get<ClipPlayer>()?.Play(Return);
        _skip.SetActive(false);
    }

    /// <param name="set">Its intro is over.</param>
    public void SetModelState(bool set)
    {
        _offerSkip.SetActive(!set);
        // A figure that the player has turned starts its intro from the unturned pose again. One
        // that is still loading has no model here and is left alone.
        if (!set && RoleConfigData.GetTemplate(_sex, _job) is { } row && Launcher.GetModel(row)?.GetInChildren<MoveWithMouse>() is { } turning)
            turning.transform.rotation = Quaternion.Identity;
    }

    /// <summary>The texts beside the figure.</summary>
    void ShowJob()
    {
        var row = RoleConfigData.GetTemplate(_sex, _job);
        BindText(Child<Text>("JobName"), row?.sName ?? "");
        BindText(Child<Text>("JobText"), row?.sPropExplain ?? "");
        BindIcon(Child<UIImage>("JobPicture"), UtilTools.GetJobIconSpriteNameBig(_job));
    }

    public void StartSpecialScreenFit() { }
    public void EndSpecialScreenFit() { }
}
