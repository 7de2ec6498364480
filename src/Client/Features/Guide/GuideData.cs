namespace Vela.Client;

/// <summary>What the player does in a step of the guide.</summary>
public enum GuideType
{
    none = -1,
    /// <summary>Presses something that always has the same place in its panel.</summary>
    StaticUIGuide,
    /// <summary>Presses an entry of a list, which may still have to come.</summary>
    DynamicStaticUIGuide,
    UseStick,
    UseSkill,
    Introduce,
    Move,
    RotateCamera,
    ScaleCamera,
    /// <summary>Looks at a picture.</summary>
    ImageGuide,
}

/// <summary>A step of a guide: what it says, and what ends it. Without a panel and a path it is an introduction, whatever its kind.</summary>
public sealed class GuideStepTpl : ITemplate<int>
{
    public int ID;
    public int GuideID;
    /// <summary>Its number in the guide, from 1.</summary>
    public int Index;
    public GuideType Type;
    /// <summary>The number of its text; 0 for none. Introduction 1 is a part of the layout.</summary>
    public int Content;
    /// <summary>The panel that it is about.</summary>
    [TemplateStrPool] public string PanelScript = "";
    /// <summary>Another panel that a forced step leaves alone.</summary>
    [TemplateStrPool] public string NotLimitPanel = "";
    /// <summary>Where in the panel its target is, or the list that holds it.</summary>
    [TemplateStrPool] public string ComponentPath = "";
    /// <summary>
    /// What its kind needs: the place in a list and the path from there, once or twice ("0,BtnFunc"); how far a stick or the camera goes; a picture.
    /// </summary>
    [TemplateStrPool] public string CallbackArgs = "";
    /// <summary>
    /// Not 0: the guide begins anew when the panel is closed. Who comes back into the game at this step begins anew with 1, and is done with the guide otherwise.
    /// </summary>
    public byte DontReset;
    /// <summary>1: nothing but the target can be pressed.</summary>
    public byte Force;
    /// <summary>Of the box with the text: its lower left and upper right anchor, "0,0,0,0", and its place from there.</summary>
    [TemplateStrPool] public string Anchors = "";
    /// <inheritdoc cref="Anchors"/>
    [TemplateStrPool] public string TextPos = "";
    /// <summary>Of the arrow beside the text: its place and its angles. There is none without a place.</summary>
    [TemplateStrPool] public string ArrowPos = "";
    /// <inheritdoc cref="ArrowPos"/>
    [TemplateStrPool] public string ArrowRotate = "";
    /// <summary>A voice; 0 for none.</summary>
    public int Sound;
    /// <summary>Seconds until the player can do it, and from then on until the next step.</summary>
    public float Delay;
    /// <inheritdoc cref="Delay"/>
    public float DelaySubmit;
    /// <summary>Every so many seconds the target is shown again; 0 for never.</summary>
    public float RepeatGuide;
    /// <summary>On the main screen: 1 for the skills, otherwise the menu.</summary>
    public byte Toggle1;
    /// <summary>On the main screen: 1 unfolds the activities.</summary>
    public byte Toggle2;
    /// <summary>Which effect of the guide's panel shows, from 1.</summary>
    public int EffectIndex;

    /// <summary>There is nothing else to do meanwhile. Other steps the player may leave undone for as long as he likes.</summary>
    public bool HoldsPlayer => Force == 1 || Type == GuideType.ImageGuide || PanelScript.Length + ComponentPath.Length == 0;

    public int GetKey() => ID;
}

public sealed class GuideData : TemplateDict<int, GuideStepTpl>
{
    readonly Dictionary<(int Guide, int Step), GuideStepTpl> _steps = [];

    protected override void OnRowFinished(GuideStepTpl row) => _steps.TryAdd((row.GuideID, row.Index), row);

    public static GuideStepTpl? GetStep(int guide, int step) => TemplateManager.GetTemplateData<GuideData>()?._steps.GetValueOrDefault((guide, step));
}

/// <summary>How somebody looks whom the guide shows.</summary>
public sealed class GuideModel : ITemplate<string>
{
    public string ID = "", Cloth = "", Weapon = "";

    public string GetKey() => ID;
}

public sealed class GuideModelData : TemplateDict<string, GuideModel>;
