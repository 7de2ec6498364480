/*
 * Lets the player pick one of four picture qualities, with the one advised for the device marked.
 * OnOpen reads the current and the advised level and sends the current one through Choose, as a
 * click does; Choose either applies it or asks first. Apply sets the screen count and effects at
 * once, while the quality itself is stored in OnLeave.
 */
namespace Vela.Client;

/// <summary>At the first start the player chooses how much the pictures may ask of the device.</summary>
public sealed class QualitySelectPanel : PanelLogic
{
    /// <summary>
    /// Both arrays are indexed by the number of a GameQuality, so their order must follow that
    /// enum.
    /// </summary>
    static readonly string[] Levels = ["SuperLow", "Low", "Mid", "High"], Advice = ["QTipSL", "QTipL", "QTipM", "QTipH"];

    Button[] _levels = [];
    SceneObject _recommended = null!, _selected = null!;
    GameQuality _advised = GameQuality.NONE, _chosen = GameQuality.NONE;

    /// <summary>What is marked holds.</summary>
    public override Button? EnterButton => Child<Button>("CloseBtn");

    public override void OnInit()
    {
        base.OnInit();
        SystemSetting.First = false;
        _levels = Array.ConvertAll(Levels, name => Child<Button>(name));
        (_recommended, _selected) = (Child("Recommend"), Child("Selected"));
        _selected.SetActive(false);
        for (var i = 0; i < _levels.Length; i++)
        {
            var level = (GameQuality)i;
            BindButton(_levels[i], () => Choose(level, isClick: true), ButtonAniType.none);
        }
        BindButton(Child<Button>("CloseBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _chosen = SystemSetting.ImageQuality;
        _advised = SystemSetting.GetRecommendQuality();
        var isKnown = _advised != GameQuality.NONE;
        var advice = Child<Text>("Content");
        advice.sceneObject.SetActive(isKnown);
        _recommended.SetActive(isKnown);
        if (isKnown)
        {
            advice.text = Local(Advice[(int)_advised]);
            _recommended.transform.AttachTo(_levels[(int)_advised].transform);
        }
        // With advice "Mid", number 2, the images of 0 to 2 are enabled and that of 3 is not.
        // Without advice all are enabled.
        for (var i = 0; i < _levels.Length; i++)
            _levels[i].Get<UIImage>()!.isEnabled = !isKnown || i <= (int)_advised;
        Choose(_chosen, isClick: false);
    }

    void Choose(GameQuality level, bool isClick)
    {
        // A click asks even for a level within the advice; the level read on opening asks just
        // when it lies above it. The text of the box tells the two cases apart.
        if (level <= _advised && !isClick)
            Apply(level);
        else
            SystemPrompt.ShowMsgBox("", Local(level > _advised ? "QualityPopup" : "QualitySettingTip2"), PromptType.Style.CANCEL_OK, _ =>
            {
                Apply(level);
                HideSelf();
            });
    }

    void Apply(GameQuality level)
    {
        _chosen = level;
        SystemSetting.ScreenCount = SystemSetting.GetDefaultScreenCount(level);
        SystemSetting.ImageEffectSwitch = level != GameQuality.SUPER_LOW;
        _selected.SetActive(true);
        _selected.transform.AttachTo(_levels[(int)level].transform);
    }

    protected override void OnLeave() => SystemSetting.ImageQuality = _chosen;
}
