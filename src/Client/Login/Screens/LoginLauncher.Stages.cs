namespace Vela.Client;

public sealed partial class LoginLauncher
{
    /// <summary>The login screen. Until it is there, the loading screen shows some progress.</summary>
    sealed class LoginRoleStage : IChildStage
    {
        const string Timer = "LoginLoadingTimer";
        const float Most = .99f;
        const int MostFrames = 30;

        public void Init(LoginLauncher owner) { }
        public void UnInit() { }

        public bool Enter()
        {
            UIManager.CreatePanel<LoginPanel>();
            UIManager.ShowLoadingPanel(true);
            var progress = 0f;
            TimerManager.AddTimerRepeat(Timer, 0, _ =>
            {
                if (UIManager.GetPanelScript<LoadingPanel>() is not { isShowing: true } loading)
                {
                    TimerManager.Destroy(Timer);
                    return;
                }
                progress = Math.Min(progress + Chance.Range(1, 10) / 100f, Most);
                loading.UpdateLoadingBar(progress);
            });
            UIManager.CallPanelFunc<LoginPanel>(OnLoginPanelOpen, null);
            return true;
        }

        static void OnLoginPanelOpen(PanelLogic panel, Args? args) => Routine.Run(Uncover((LoginPanel)panel));

        /// <summary>What covers the login screen goes when the game's name is there too, or it would blink.</summary>
        static IEnumerator Uncover(LoginPanel panel)
        {
            for (var frames = 0; frames < MostFrames && panel.IsAlive() && !panel.IsViewThere; frames++)
                yield return null;
            Instance.Get<GuideUI>()?.OnEntryGame();
            TimerManager.Destroy(Timer);
            if (IsIn(LoginStage.LoginRole)) // or the loading screen belongs to what came next
                UIManager.ShowLoadingPanel(false);
        }

        public bool Exit(LoginStage nextStage)
        {
            Instance.Get<GuideUI>()?.OnEntryGame(); // whoever is through before the login screen is there
            UIManager.HidePanel(nameof(LoginPanel));
            ResolutionConstrain.Instance.UpdateResolution();
            return true;
        }
    }

    /// <summary>The account's roles. The chosen one stands in the studio.</summary>
    sealed class ChooseRoleStage : IChildStage
    {
        LoginLauncher owner = null!;

        public void Init(LoginLauncher owner) => this.owner = owner;
        public void UnInit() { }

        public bool Enter()
        {
            owner.chooseStudioIns.Alive()?.SetActive(true);
            UIManager.CreatePanel<ChooseRolePanel>();
            return true;
        }

        public bool Exit(LoginStage nextStage)
        {
            owner.chooseStudioIns.Alive()?.SetActive(false);
            owner.UnloadRole();
            UIManager.HidePanel(nameof(ChooseRolePanel));
            if (nextStage == LoginStage.LoginRole)
                Instance.Get<Game>()!.TerminateGame();
            return true;
        }
    }

    /// <summary>The figures of all jobs. Nothing else moves here, so that they may look their best.</summary>
    sealed class CreateRoleStage : IChildStage
    {
        const int defaultSex = 1, defaultJob = 1;

        LoginLauncher owner = null!;

        public void Init(LoginLauncher owner) => this.owner = owner;
        public void UnInit() { }

        public bool Enter()
        {
            SystemSetting.engineQuality = SystemSetting.GetAllowedQuality() is GameQuality.HIGH ? (int)GameQuality.HIGH + 1 : (int)SystemSetting.GetAllowedQuality();
            owner.CreateRole(defaultSex, defaultJob);
            UIManager.CreatePanel<CreateRolePanel>();
            return true;
        }

        public bool Exit(LoginStage nextStage)
        {
            RestoreQuality();
            owner.HideFigures();
            UIManager.HidePanel(nameof(CreateRolePanel));
            if (nextStage == LoginStage.LoginRole)
                Instance.Get<Game>()!.TerminateGame();
            return true;
        }
    }
}
