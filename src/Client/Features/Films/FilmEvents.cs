namespace Vela.Client;

// What can happen in a film beside the engine's own events. Their names and values stand in the films.

/// <summary>The card of a boss comes, or goes; the way out of the film stays.</summary>
public sealed class CGBossPanelEvent : TimelineEvent
{
    [Authored] public bool bShow { get; set; } = true;
    [Authored] public string bossId { get; set; } = "";

    protected override void Fire()
    {
        if (bShow)
            UIManager.CallPanelFunc<CGPanel>((panel, _) => ((CGPanel)panel).ShowBossInfo(bossId), null);
        else
            UIManager.GetPanelScript<CGPanel>()?.HideBossInfo();
    }
}

/// <summary>Other music, or that of the scene again.</summary>
public sealed class ChangeBGSoundEvent : TimelineEvent
{
    [Authored] public bool bPlay { get; set; } = true;
    [Authored] public string soundID { get; set; } = "";

    protected override void Fire()
    {
        var asked = Instance.Get<SequenceDelegate>();
        if (bPlay)
            asked?.mPlayBGSoundDelegate?.Invoke(soundID);
        else
            asked?.mStopBGSoundDelegate?.Invoke(soundID);
    }
}

/// <summary>A sound of the film. On the words before a film, the first sound follows them after the time that stands there.</summary>
public sealed class SoundEvent : TimelineEvent
{
    [Authored] public bool bPlay { get; set; } = true;
    /// <summary>The second sound is for women.</summary>
    [Authored] public bool bSex { get; set; }
    [Authored] public string[] soundIds { get; set; } = [];

    protected override void Fire()
    {
        var asked = Instance.Get<SequenceDelegate>();
        if (bPlay)
            asked?.mPlaySoundDelegate?.Invoke(bSex, soundIds);
        else
            asked?.mStopSoundDelegate?.Invoke(bSex, soundIds);
    }
}

/// <summary>Somebody talks, a row of the talks, or is silent again.</summary>
public sealed class VisibleDialogEvent : TimelineEvent
{
    [Authored] public bool bShow { get; set; } = true;
    [Authored] public int talkId { get; set; }

    protected override void Fire()
    {
        var asked = Instance.Get<SequenceDelegate>();
        if (bShow)
            asked?.ShowDailogPanel?.Invoke(talkId);
        else
            asked?.HideDailogPanel?.Invoke();
    }
}

/// <summary>Older films have it; nothing happens.</summary>
public sealed class VisibleWordEvent : TimelineEvent
{
    [Authored] public string talkId { get; set; } = "";
}

public sealed class PlayMovieEvent : TimelineEvent
{
    [Authored] public string movieName { get; set; } = "";
    [Authored] public bool bClickSkip { get; set; }

    protected override void Fire() => Instance.Get<SequenceDelegate>()?.mPlayMovieDelegate?.Invoke(movieName, bClickSkip);
}

/// <summary>A panel opens, as for a title, a struggle or a chapter.</summary>
public sealed class PanelEvent : TimelineEvent
{
    [Authored] public string panelName { get; set; } = "";
    /// <summary>What it opens with; whole numbers come as such.</summary>
    [Authored] public string[] showParams { get; set; } = [];

    protected override void Fire()
    {
        if (Instance.Get<SequenceDelegate>()?.mShowPanelDelegate.GetValueOrDefault("CreatPanel") is { } open)
            open([panelName, .. showParams.Select(static text => int.TryParse(text, out var number) ? (object)number : text)]);
    }
}

/// <summary>Parts of objects that films switch, by their names.</summary>
static class FilmParts
{
    public static Type? Find(string name)
    {
        if (Classes.Find(name, typeof(Component)) is { } type)
            return type;
        LogHelper.Warning($"[CG] a film can't switch {name}: objects have no such part");
        return null;
    }

    public static Component? Of(SceneObject? o, Type type)
    {
        var parts = new List<Component>();
        o?.GetAll(parts);
        return parts.Find(type.IsInstanceOfType);
    }
}

/// <summary>Gives an object a part, or switches the one off that it has; the main camera's may go off instead.</summary>
public sealed class ComponentAdd : TimelineEvent
{
    [Authored] public string mComponetName { get; set; } = "";
    [Authored] public bool bAdd { get; set; } = true;
    [Authored] public bool bDisableCamera { get; set; }

    protected override void Fire()
    {
        if (mComponetName.Length == 0 || FilmParts.Find(mComponetName) is not { } type || Instance.Get<SequenceControl>() is not { } films)
            return;
        if (bDisableCamera)
            films.Switch(FilmParts.Of(Camera.Main.Alive()?.sceneObject, type), !bAdd);
        if (bAdd)
            affectedObject?.Add(type);
        else
            films.Switch(FilmParts.Of(affectedObject, type), false);
    }
}

/// <summary>Switches a part of an object, or without a name the object itself.</summary>
public sealed class ComponentEnable : TimelineEvent
{
    [Authored] public string mComponetName { get; set; } = "";
    [Authored] public bool mComponentEnable { get; set; } = true;

    protected override void Fire()
    {
        if (mComponetName.Length == 0)
            affectedObject?.SetActive(mComponentEnable);
        else if (FilmParts.Find(mComponetName) is { } type)
            Instance.Get<SequenceControl>()?.Switch(FilmParts.Of(affectedObject, type), mComponentEnable);
    }
}
