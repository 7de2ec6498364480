using Vela.Client.Core;

namespace Vela.Client;

/// <summary>A lamp by the well: it burns for whoever has come to the end of its chapter. Whoever is there when that happens sees it catch fire.</summary>
public sealed class HourLamp : Script
{
    const int Sound = 24101;
    const float SecondsToFilm = 3, SecondsOfSparks = 4;

    [Authored] public int chapter { get; set; }
    [Authored] public SceneObject? flame { get; set; }
    [Authored] public SceneObject? sparks { get; set; }

    /// <summary>When it lights by itself, unless a film shows it; 0 when it doesn't wait.</summary>
    float _lights, _sparksEnd;

    /// <summary>The task of the story when it last looked.</summary>
    int Story
    {
        get;
        set
        {
            if (field == value)
                return;
            var isFirstLook = field <= 0;
            field = value;
            var burns = value == 0 || CRoleObject.GetTaskTpl<MainTaskTpl>(value)?.ChapterID > chapter;
            if (burns && !isFirstLook && flame.Alive()?.activeSelf == false)
                _lights = Clock.Time + SecondsToFilm;
            else
                flame.Alive()?.SetActive(burns);
        }
    } = -1;

    protected override void Frame()
    {
        if (ObjectManager.mRole is { IsRoleReady: true } role)
            Story = role.CurMainTask;
        if (_lights > 0 && Clock.Time >= _lights && UIManager.GetPanelScript<CGPanel>() is null)
            Light();
        if (_sparksEnd > 0 && Clock.Time >= _sparksEnd)
        {
            _sparksEnd = 0;
            sparks.Alive()?.SetActive(false);
        }
    }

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
