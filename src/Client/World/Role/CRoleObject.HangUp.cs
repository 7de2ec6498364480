namespace Vela.Client;

public partial class CRoleObject // fighting by itself, as the player has switched it on
{
    /// <summary>It fights; it waits for the player, who has taken over; or it was never asked to.</summary>
    public enum HangUpType { Play, Pause, Stop }

    Action? flyOffCallback;

    public HangUpType hangUpType { get; private set; } = HangUpType.Stop;
    /// <summary>Whether it fights by itself until the player ends that.</summary>
    public bool HangUp => hangUpType != HangUpType.Stop;

    const string ReturnTimer = "ReturnToHunt";

    /// <summary>It fought by itself when it died, and nobody was there.</summary>
    bool _diedHunting, _diedAlone;
    Vector3 _fellAt;

    public bool FellByItself => _diedHunting;

    /// <summary>It fights because nobody was there to tell it otherwise.</summary>
    public bool HuntsAlone { get; private set; }

    /// <summary>The player wants it to go on when it is back in place.</summary>
    public bool autoHangupValue => Config.GetAutoHangup();
    public bool autoRiviveValue => Config.GetAutoRivive();
    public bool CanAutoRevive => (HangUp || IsDead && _diedHunting) && autoRiviveValue;

    /// <summary>Fighting by itself begins, waits for the player or ends. False when it can't or does so already.</summary>
    public bool UseHangUp(HangUpType type)
    {
        switch (type)
        {
            case HangUpType.Stop when HangUp:
                hangUpType = type;
                flyOffCallback = null;
                HuntsAlone = false;
                break;
            case HangUpType.Pause when hangUpType == HangUpType.Play:
                hangUpType = type;
                break;
            case HangUpType.Play when AutoFight(true):
                hangUpType = type;
                mPlayerMainPanel.Alive()?.UseAutoFight(true);
                return true;
            default:
                return false;
        }
        mPlayerMainPanel.Alive()?.UseAutoFight(HangUp);
        return AutoFight(false);
    }

    /// <summary>The player acts by hand. Whoever was told to fight does so again a little later; what the role did because nobody was there ends.</summary>
    public bool TakeOver()
    {
        TimerManager.Destroy(ReturnTimer);
        if (IsRoleReady) // else it has only just come to where such a trip goes on, and nobody sees it yet
            FindRoadTool.ForgetTransfers();
        var wasAlone = HuntsAlone;
        HuntsAlone = false;
        return UseHangUp(wasAlone ? HangUpType.Stop : HangUpType.Pause);
    }

    /// <summary>Fights all around; or stands, and goes on after a while if it is meant to.</summary>
    public bool AutoFight(bool real)
    {
        if (real && !CanUseHangUp())
        {
            LogHelper.WarningFormat("*********** 设置自动挂机失败 - isDead: {0}, IsInFly: {1}", IsDead, IsInFly);
            return false;
        }
        EnterAIBehavior(real ? AIBehaviorType.AutoFight : AIBehaviorType.AutoIdle);
        return true;
    }

    /// <summary>
    /// It rises far from its hunting ground, or, behind doors, from where they fight. Once it stands it goes back there, and on, unless the player has other plans.
    /// </summary>
    void ReturnToHunt()
    {
        const float secondsToStand = 3;
        var (scene, ground) = (GameSceneManager.sceneID, GameSceneManager.bInNormalScene() ? HuntStart : _fellAt);
        TimerManager.AddDelayTimer(ReturnTimer, secondsToStand, _ =>
        {
            if (ObjectManager.mRole != this || IsDead || !InAIIdle || HangUp || scene != GameSceneManager.sceneID)
                return;
            AutoMove(scene.ToString(), ground.X, ground.Y, ground.Z, NearPoint, () =>
            {
                ForceHangUp();
                HuntsAlone = _diedAlone;
            }, BesidePoint, AutoMoveMode.PLANE);
        });
    }

    /// <summary>Nobody is near whom it could fight: it goes to the nearest one there is, and on from there.</summary>
    public void HuntElsewhere()
    {
        const float sameGround = 20;
        if (!InAIFight || ObjectManager.CanBeAttackObjects.Where(o => !o.IsDead && CampManager.IsFoe(this, o)).MinBy(o => MathUtils.Distance2D(o.Position, Position)) is not { Position: var place }
            || MathUtils.Distance2D(place, Position) <= sameGround)
            return;
        AutoMove(GameSceneManager.sceneID.ToString(), place.X, place.Y, place.Z, NearPoint, HuntsAlone ? HuntAlone : ForceHangUp, BesidePoint, AutoMoveMode.PLANE);
    }

    public bool CanUseHangUp() => !IsDead && !IsHighUp;

    /// <summary>Has the role fight by itself; one that flies lands first.</summary>
    public static void ForceHangUp()
    {
        if (ObjectManager.mRole is not { IsDead: false } role)
            return;
        if (role.IsInFly)
            role.FlyOff(static () => ObjectManager.mRole?.UseHangUp(HangUpType.Play));
        else
            role.UseHangUp(HangUpType.Play);
    }

    /// <summary>What happens once it has landed.</summary>
    public void SetFlyOffAction(Action? action) => flyOffCallback = action;

    public void ShowHangUpMovie(bool on) => mPlayerMainPanel.Alive()?.PlayAutoFightMovie(on);
    public void ShowAutoFindMovie(bool on) => mPlayerMainPanel.Alive()?.PlayAutoFindMovie(on);
}
