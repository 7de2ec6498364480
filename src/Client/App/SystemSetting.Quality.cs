using System.Globalization;

namespace Vela.Client;

public static partial class SystemSetting // the quality of the picture, and all that follows it
{
    /// <summary>When the highest quality was chosen last, in seconds since the start.</summary>
    public static float selectHQTimePoint { get; set; }
    /// <summary>So many sounds at once.</summary>
    public static int soundNum { get; private set; } = 3;
    public static int visibleStaticUnitNumPerFrame { get; private set; } = 2;
    public static float tileCullingFactor { get; private set; } = 1;
    public static float dynamicCullingFactor { get; private set; } = 1;
    public static int frameRate { get; private set; } = 20;
    /// <summary>So many numbers of hits may appear in one frame.</summary>
    public static int combineNumPerFrame { get; private set; } = 1;
    public static int maxHurtNumPerFrame { get; private set; } = 1;
    public static int modelBlurSampleMaxNum { get; private set; } = 5;
    public static int maxShaderLOD { get; private set; } = 200;
    public static bool realtimeShadowForMain { get; private set; }
    public static bool realtimeShadowForNPC { get; private set; }
    /// <summary>Least seconds between two lines of the running chat.</summary>
    public static float pmpChatDealy { get; private set; } = 2;
    /// <summary>Least seconds of a frame; none below 0.</summary>
    public static float cpuFrameLock { get; set; } = -1;
    public static bool bMeshCollider { get; set; }

    /// <summary>How much the renderer does, from 0 to 4. Where little is on the screen, it may be more than in the world.</summary>
    public static int engineQuality
    {
        get;
        set
        {
            field = value;
            Atmosphere.shadowSize = value switch { < 2 => 0, 2 => 1024, 3 => 2048, _ => 4096 };
        }
    } = 2;

    public static GameQuality ImageQuality
    {
        get => imageQuality == GameQuality.NONE ? GameQuality.SUPER_LOW : imageQuality;
        set
        {
            if (imageQuality == value)
                return;
            imageQuality = value;
            LogHelper.Info("Set Image Quality : " + value);
            if (value == GameQuality.HIGH)
                selectHQTimePoint = (float)Clock.RealTime;
            Preferences.SetInt(StrImageQuality, (int)value);
            UpdateQuality();
        }
    }

    /// <summary>The quality that suits this device.</summary>
    public static GameQuality GetRecommendQuality() => DetectRenderQuality.CheckAndroid();
    /// <summary>The highest that the settings offer.</summary>
    public static GameQuality GetAllowedQuality() => DetectRenderQuality.CheckAndroid();

    public static int GetDefaultScreenCount(GameQuality quality) => GameConfigManager.GetIntVal(quality switch
    {
        GameQuality.LOW => "Quality_ScreenRole_Low_Default",
        GameQuality.MIDDLE => "Quality_ScreenRole_Middle_Default",
        GameQuality.HIGH => "Quality_ScreenRole_High_Default",
        _ => "Quality_ScreenRole_SuperLow_Default",
    });

    /// <summary>Applies the quality: at its change, and again once the constants and the cameras of the world are there.</summary>
    public static void UpdateQuality()
    {
        var quality = imageQuality;
        soundNum = Choose("Quality_Sound", soundNum);
        visibleStaticUnitNumPerFrame = Choose("Quality_VisibleStaticUnitPerFrame", visibleStaticUnitNumPerFrame);
        tileCullingFactor = Choose("Quality_TileCullingDistance", tileCullingFactor * 100) * .01f;
        dynamicCullingFactor = Choose("Quality_DynamicUnitCullingDistance", dynamicCullingFactor * 100) * .01f;
        combineNumPerFrame = Choose("Quality_CombineNumPerFrame", combineNumPerFrame);
        maxHurtNumPerFrame = Choose("Quality_HurtTextNum", maxHurtNumPerFrame);
        realtimeShadowForMain = quality >= GameQuality.MIDDLE;
        maxShaderLOD = realtimeShadowForMain ? 200 : 100;
        frameRate = Choose("Quality_FrameRate", frameRate);
        // Until the constants are there, the start goes as fast as it can.
        if (GameConfigManager.HasVal("Quality_FrameRate") && GameWindow.TargetFrameRate != frameRate)
        {
            GameWindow.TargetFrameRate = frameRate;
            LogHelper.InfoFormat("set frame rate: {0} - {1}", frameRate, 1);
        }
        if (PPManager.main.Alive() is { } pictures)
            pictures.ResolutionScale = quality switch { GameQuality.LOW => .7f, GameQuality.MIDDLE => .8f, GameQuality.HIGH => 1, _ => .6f };
        engineQuality = Math.Max((int)quality, 1);
        UpdateGrassDensity(quality);
        ToggleDistortionShaders(quality == GameQuality.HIGH);
        modelBlurSampleMaxNum = Choose("Quality_ModelBlurMaxNum", modelBlurSampleMaxNum);
        imageQualityCallback.ExecuteCalls([quality]);
    }

    /// <summary>Grass grows as thickly as the quality has it, and only at the highest gives way to people.</summary>
    public static void UpdateGrassDensity(GameQuality quality)
    {
        DetailRenderer.dynamicDetail = quality == GameQuality.HIGH;
        var density = Choose("Quality_GrassDensity", DetailRenderer.detailDensity);
        if (density == DetailRenderer.detailDensity)
            return;
        DetailRenderer.detailDensity = density;
        GameScene.mainScene?.detailRenderer?.BuildMesh(Vector3.Zero, 1000, density);
    }

    /// <summary>Water bends what is seen through it.</summary>
    public static void ToggleDistortionShaders(bool toggle) => ShaderValues.SetKeyword("WATER_DISTORTION", toggle);

    /// <summary>The number for the current quality from a constant that lists one for each; the old one where there is none.</summary>
    static T Choose<T>(string constant, T old) where T : struct, INumber<T>
    {
        var list = GameConfigManager.GetStrVal(constant).Split(',');
        return (uint)imageQuality < list.Length && T.TryParse(list[(int)imageQuality], NumberStyles.Float, CultureInfo.InvariantCulture, out var value) ? value : old;
    }
}
