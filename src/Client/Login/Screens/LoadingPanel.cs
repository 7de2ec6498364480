using static Vela.Client.AssetManager;

namespace Vela.Client;

/// <summary>Covers a change of scenes: a picture, how far it is, and something to know.</summary>
public sealed class LoadingPanel : PanelLogic
{
    public const string Name = nameof(LoadingPanel);
    const string Timer = Name, PicturePath = ResourceDefine.UITexturePath;

    /// <summary>What it covers when that isn't a change of scenes: in words, and how far it is from 0 to 1.</summary>
    [field: OfGame]
    public static (string Text, float Progress)? Work { get; set; }

    UIRawImage? _picture;
    RandomImgControl? _bands;
    Slider? _progress;
    Text? _tip;

    public override void OnInit()
    {
        if (sceneObject.FindRecursively("RawImage") is { } back)
            (_picture, _bands) = (back.Get<UIRawImage>(), back.Get<RandomImgControl>());
        _progress = sceneObject.FindRecursively("Slider")?.Get<Slider>();
        _tip = sceneObject.FindRecursively("TipsText")?.Get<Text>();
        RefreshBG();
    }

    public override void OnOpen(Args? showParams)
    {
        UpdateLoadingBar(0);
        TimerManager.AddTimerRepeat(Timer, 0, OnLoadingBar);
        RandomTips();
    }

    /// <summary>Out of sight; the next picture is loaded meanwhile.</summary>
    public override void MineHide()
    {
        TimerManager.Destroy(Timer);
        isShowing = false;
        RefreshBG();
        base.MineHide();
    }

    public void OnLoadingBar(Args? args)
    {
        SceneDrawing.IsCovered = !Clock.Stepped;
        UpdateLoadingBar(Work?.Progress ?? GameSceneManager.mfSceneProgress);
        if (Work is { } work && _tip.Alive() is { } tip)
            tip.text = work.Text;
    }

    public void UpdateLoadingBar(float value)
    {
        if (_progress.Alive() is { } bar)
            bar.value = value;
    }

    [OfGame] static int _lastTip = -1;

    /// <summary>Never the one that was read last.</summary>
    public void RandomTips()
    {
        if (_tip.Alive() is not { } tip)
            return;
        var count = GameConfigManager.GetIntVal("LoadingTipCount");
        _lastTip = _lastTip < 0 || count < 2 ? Chance.Range(0, count) : (_lastTip + Chance.Range(1, count)) % count;
        tip.text = GetString(_lastTip, StringType.LoadingTip);
    }

    /// <summary>Loads a picture by chance: one of its own list, or of those for the role's level.</summary>
    public void RefreshBG()
    {
        if (_picture == null || ChoosePicture() is not { } path)
            return;
        LoadAsync(path, TYPERES.ETE_TEXTURE2D_PNG, args =>
        {
            var arrived = args is [Texture picture] ? picture : null;
            if (arrived == null)
                LogHelper.Error("LoadingPanel BG is error, path : " + path);
            else if (_picture == null)
                Unload(arrived);
            else
            {
                Unload(_picture!.texture);
                _picture.texture = arrived;
                arrived.SendAhead();
            }
        });
    }

    string? ChoosePicture()
    {
        if (_picture!.m_listProperty is { Length: > 0 } own)
            return $"{PicturePath}{_picture.m_path}/{own[Chance.Range(0, own.Length)]}";
        var level = DLCManager.GetRoleLevel;
        return _bands.Alive()?.imgs.FirstOrDefault(band => band.lowLv <= level && level <= band.highLv) is { imgList: { Length: > 0 } list } found
            ? $"{PicturePath}{found.imgRoot}/{list[Chance.Range(0, list.Length)]}"
            : null;
    }
}
