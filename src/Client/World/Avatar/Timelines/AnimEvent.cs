namespace Vela.Client;

/// <summary>An event that comes with the data of a model or of a state of its animation.</summary>
public abstract class AnimEvent : AnimEvents.Event
{
    /// <summary>Seconds from the beginning of a pass; below 0 when all is over.</summary>
    public float time;

    public int id { get; set; }
    /// <summary>The object to which it happens.</summary>
    public SceneObject? parent { get; set; }

    public abstract void OnFire(float time);
    public virtual void OnReset() { }
    public virtual void OnDestroy() { }
}

/// <summary>A sound that comes from the object, by its number.</summary>
public sealed class EventSound : AnimEvent
{
    public string soundId = "";

    public override void OnFire(float time) => SoundControl.PlayObjectAudio(parent, soundId, bCGAudio: false);
}

/// <summary>One of the sounds of a great moment.</summary>
public sealed class EventRandomSound : AnimEvent
{
    public SoundControl.SoundKind kind;
    public string[] args = [];

    bool bFirst;

    public override void OnFire(float time)
    {
        if (bFirst)
            return;
        bFirst = true;
        SoundControl.PlaySpecAudio(kind, [.. args]);
    }

    public override void OnReset()
    {
        if (bFirst)
            SoundControl.StopSpecAudio(); // else it would silence somebody else's
        bFirst = false;
    }

    public override void OnDestroy() => OnReset();
}

public sealed class EventToggle : AnimEvent
{
    public SceneObject? target;
    public bool show;

    public override void OnFire(float time) => target.Alive()?.SetActive(show);
}

/// <summary>Another clip of the object's clip player.</summary>
public sealed class EventAnimation : AnimEvent
{
    public string clipName = "";
    /// <summary>Seconds in which the last one fades into it.</summary>
    public float fadeTime;

    public override void OnFire(float time)
    {
        if (clipName.Length > 0)
            parent.Alive()?.Get<ClipPlayer>()?.CrossFade(clipName, fadeTime);
    }
}

/// <summary>Something that a figure wears while the timeline lasts.</summary>
public sealed class EventAvatar : AnimEvent
{
    public byte partId, attachType;
    public ushort resId;
    public EngineObject? partObj;
    /// <summary>Names of places, each with a comma behind it.</summary>
    public string attachPoints = "";

    public override void OnFire(float time)
    {
        if (partObj != null)
            parent.Alive()?.Get<Avatar>()?.AddPart(partId, resId, "", attachType, attachPoints, partObj!);
    }

    public override void OnDestroy() => parent.Alive()?.Get<Avatar>()?.RemovePart(partId);
}

/// <summary>The world goes slower, to the end of the pass.</summary>
public sealed class EventTimeScale : AnimEvent
{
    public float timeScale = 1;

    const float AtMost = 30; // seconds

    /// <summary>Under this name the world is slowed; none while it isn't.</summary>
    string? _why;

    public override void OnFire(float time) => WorldTime.Slow(_why = $"Timeline{parent!.InstanceId}", timeScale, AtMost);

    public override void OnReset()
    {
        if (_why is not null)
            WorldTime.Release(_why);
        _why = null;
    }

    public override void OnDestroy() => OnReset();
}

/// <summary>Another sky, to the end of the pass.</summary>
public sealed class EventSkybox : AnimEvent
{
    public Material? skyboxMat;

    Material? oldSkybox;
    bool _isOn;

    public override void OnFire(float time)
    {
        if (skyboxMat == null)
            return;
        if (!_isOn)
            oldSkybox = Atmosphere.sky;
        (_isOn, Atmosphere.sky) = (true, skyboxMat);
    }

    public override void OnReset()
    {
        if (_isOn && Atmosphere.sky == skyboxMat) // a scene that came meanwhile has its own
            Atmosphere.sky = oldSkybox.Alive();
        (_isOn, oldSkybox) = (false, null);
    }

    public override void OnDestroy() => OnReset();
}

/// <summary>Whether the player may turn something.</summary>
public sealed class EventRotate : AnimEvent
{
    public MoveWithMouse? script;
    public bool enableRot;

    public override void OnFire(float time)
    {
        if (script.Alive() is { } turning)
            turning.enableRot = enableRot;
    }
}
