namespace Vela.Client;

/// <summary>A lamp by the well: it burns for whoever has come to the end of its chapter. Whoever is there when that happens sees it catch fire.</summary>
public sealed class HourLamp : Script
{
    const int Sound = 24101;
    /// <summary>Between two tasks there is none, either: only after a while it is sure that all is told.</summary>
    const float SecondsToFilm = 4, SecondsOfSparks = 4;

    [Authored] public int chapter { get; set; }
    [Authored] public SceneObject? flame { get; set; }
    [Authored] public SceneObject? sparks { get; set; }

    /// <summary>The task of the story when it last looked; 0 when all is told.</summary>
    int _story = -1;
    /// <summary>When it lights by itself, unless a film shows it; 0 when it doesn't wait.</summary>
    float _lights, _sparksEnd;

    protected override void Frame()
    {
        if (ObjectManager.mRole is { IsRoleReady: true } role && flame.IsAlive() && role.CurMainTask != _story)
        {
            var isFirstLook = _story < 0;
            _story = role.CurMainTask;
            _lights = 0;
            if (!IsToldBy(_story) || isFirstLook)
                flame.SetActive(IsToldBy(_story));
            else if (!flame.activeSelf)
                _lights = Clock.Time + SecondsToFilm;
        }
        if (_lights > 0 && Clock.Time >= _lights && !UIManager.HasPanel<CGPanel>())
            Light();
        if (_sparksEnd > 0 && Clock.Time >= _sparksEnd)
        {
            _sparksEnd = 0;
            sparks.Alive()?.SetActive(false);
        }
    }

    bool IsToldBy(int story) => story == 0
        ? TemplateManager.GetTemplateData<MainTaskData>()?.GetAll().Any(task => task.ChapterID >= chapter) == true
        : CRoleObject.GetTaskTpl<MainTaskTpl>(story)?.ChapterID > chapter;

    /// <summary>Now, if it waits to.</summary>
    public void Light()
    {
        if (_lights == 0)
            return;
        _lights = 0;
        _sparksEnd = Clock.Time + SecondsOfSparks;
        flame.Alive()?.SetActive(true);
        sparks.Alive()?.SetActive(true);
        SoundControl.PlayUIAudio(Sound);
    }
}

/// <summary>In a film: the lamps that wait for it light.</summary>
public sealed class HourLampEvent : TimelineEvent
{
    protected override void Fire()
    {
        var lamps = new List<HourLamp>();
        SceneObject.FindAll(lamps);
        foreach (var lamp in lamps)
            lamp.Light();
    }
}
