namespace Vela.Client;

/// <summary>Things that move by themselves, such as flags. Where pictures are plain, all of them stand still.</summary>
public sealed class AnimationControl : Script
{
    static readonly List<ClipPlayer> ListAnimation = [];
    static bool bEnabeld;

    ClipPlayer? _player;

    static AnimationControl()
    {
        SystemSetting.imageQualityCallback.AppendCalls(static _ => FollowQuality());
        FollowQuality();
    }

    static void FollowQuality() => SetAniamtionEnabled(SystemSetting.ImageQuality > GameQuality.LOW);

    protected override void FirstFrame()
    {
        if (Get<ClipPlayer>() is not { } player)
        {
            Destroy(this);
            return;
        }
        ListAnimation.Add(_player = player);
        player.enabled = bEnabeld;
    }

    protected override void Destroyed()
    {
        ListAnimation.Remove(_player!); // gone by now, perhaps, but still in the list
    }

    public static void SetAniamtionEnabled(bool enabled)
    {
        const float aFittingPose = .1f;
        bEnabeld = enabled;
        foreach (var player in ListAnimation)
        {
            if (!enabled && player.isPlaying)
                player.normalizedTime = aFittingPose;
            player.enabled = enabled;
        }
    }
}

public sealed class AnimationClipRef : DataAsset
{
    public AnimationClip? clip;

    public bool Loop => clip.Alive()?.loop == true;
}

/// <summary>What is known of a clip that plays.</summary>
public sealed class AnimationData
{
    public AnimationClip? clip;
    public string clipName = "", stateName = "";
    public float speed = 1, transitionDuration = -1, secondsPlayed, length;
    public bool loop, applyRootMotion;
    public int timesPlayed, stateHash;
}

/// <summary>Whoever is shown again goes on with what it does.</summary>
public sealed class AniResume : Script
{
    [Authored] public DAnimatorControl.CustomState customState { get; set; }
    [Authored] public string aniDefine { get; set; } = "";

    protected override void Enabled() => Instance.Get<DAnimatorControl>()?.PlayAgent(sceneObject, customState, aniDefine);
}
