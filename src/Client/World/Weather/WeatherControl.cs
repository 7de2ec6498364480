namespace Vela.Client;

/// <summary>Lets it rain or snow where the scene says so, as long as the picture has its highest quality.</summary>
public sealed class WeatherControl : Script
{
    /// <summary>What shows, or is on its way.</summary>
    WeatherTpl? mCurWeather;
    SceneObject? _shown;
    Overcast? _clouds;

    static bool IsShown => SystemSetting.ImageQuality > GameQuality.MIDDLE;

    protected override void Created()
    {
        Instance.Set(this);
        if (TemplateManager.GetTemplateData<WeatherData>() is not { isEmpty: false })
            LogHelper.Info("[Debug]WeatherControl load failed!");
        else
            QualityChange(null);
    }

    protected override void FirstFrame() => SystemSetting.imageQualityCallback.AppendCalls(QualityChange);

    protected override void Destroyed()
    {
        SystemSetting.imageQualityCallback.RemoveCalls(QualityChange);
        _clouds?.Clear();
        Instance.Clean<WeatherControl>();
    }

    /// <summary>The better picture of the player's camera changes nothing about the sky.</summary>
    public void QualityChange(Args? args)
    {
        if (TakePhotoPanel.bTakePhoto)
            return;
        if (!IsShown)
            ClearWeather();
        else if (GameScene.mainScene?.terrainConfig is { } config)
            SetWeather(config.weather);
    }

    /// <param name="id">A row of the table; 0 changes nothing.</param>
    public void SetWeather(int id)
    {
        if (id == 0 || !IsShown || TemplateManager.GetTemplateData<WeatherData>()?.GetTemplate(id, allowNull: true) is not { } row || row == mCurWeather)
            return;
        ClearWeather();
        mCurWeather = row;
        AssetManager.LoadAsync(row.Path, AssetManager.TYPERES.ETE_PREFAB, args => Show(row, args is [SceneObject template] ? template : null));
    }

    void Show(WeatherTpl row, SceneObject? template)
    {
        if (row != mCurWeather || _shown != null || !this.IsAlive()) // it may have been asked for twice
            AssetManager.Unload(template);
        else if (template is null)
            mCurWeather = null; // it may be tried again
        else
        {
            _shown = Copy(template);
            AssetManager.Unload(template);
            _shown.transform.SetParent(transform, keepWorld: false);
            _shown.transform.SetLocal(row.Position, Rotation.FromEuler(row.Rotation), row.Scale);
            _shown.SetActive(true);
            _clouds = new(row);
        }
    }

    protected override void Frame() => _clouds?.Cover();

    public void ClearWeather()
    {
        mCurWeather = null;
        _clouds?.Clear();
        _clouds = null;
        DestroyNow(_shown);
        _shown = null;
    }
}
