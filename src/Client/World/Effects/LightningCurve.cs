namespace Vela.Client;

/// <summary>Lightning: the sun flares up, something flashes, and it thunders.</summary>
public sealed class LightningCurve : Script
{
    const string timerName = "LightningTimer", FlashName = "EScene_Lightning01", Keyword = "MAIN_LIGHT";

    /// <summary>The sun goes from one strength to the other, along the curve.</summary>
    [Authored] public float startValue { get; set; }
    /// <inheritdoc cref="startValue"/>
    [Authored] public float endValue { get; set; } = 1;
    /// <summary>Seconds of one flash.</summary>
    [Authored] public float singletime { get; set; } = .5f;
    /// <summary>It flashes on, for once to twice its time.</summary>
    [Authored] public bool loop { get; set; }
    [Authored] public Curve? curve { get; set; }
    [Authored] public Light? sunLight { get; set; }

    /// <summary>Storms that flash now: they share the sun.</summary>
    static readonly List<LightningCurve> Flashing = [];

    /// <summary>The sun's strength before the first flash; none while all is calm.</summary>
    float? defaultValue;
    SceneObject? effectIns;
    Tween? t;

    [Operation]
    public void StartLighning()
    {
        ShaderValues.SetKeyword(Keyword, true);
        sunLight = sunLight.Alive() ?? SceneObject.Find("sunLight")?.Get<Light>();
        effectIns = effectIns.Alive() ?? transform.FindDeep(FlashName)?.sceneObject;
        effectIns.Alive()?.SetActive(true);
        var totalTime = loop ? Chance.Range(singletime, 2 * singletime) : singletime;
        TimerManager.AddTimer(timerName + InstanceId, totalTime, EndLightning);
        t?.Kill();
        defaultValue ??= Flashing.Find(other => other.sunLight == sunLight)?.defaultValue ?? sunLight.Alive()?.intensity;
        if (!Flashing.Contains(this))
            Flashing.Add(this);
        var flash = Tween.Value(startValue, endValue, singletime, value =>
        {
            if (sunLight.Alive() is { } sun)
                sun.intensity = value;
        }).Ease(curve);
        if (loop)
            flash.Loops(-1);
        else
            flash.OnEnd(() => sceneObject.SetActive(false));
        t = flash;
        SoundControl.PlayObjectAudio(Camera.Main.Alive()?.sceneObject, "Thunder", bCGAudio: false);
    }

    public void EndLightning(Args? args)
    {
        if (!Flashing.Remove(this))
            return;
        TimerManager.Destroy(timerName + InstanceId);
        ShaderValues.SetKeyword(Keyword, Flashing.Count > 0);
        t?.Kill();
        t = null;
        if (sunLight.Alive() is { } sun && defaultValue is { } before)
            sun.intensity = before;
        defaultValue = null;
        effectIns.Alive()?.SetActive(false);
    }

    protected override void Destroyed() => EndLightning(null);
}
