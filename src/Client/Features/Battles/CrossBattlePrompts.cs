namespace Vela.Client;

/// <summary>Something that shows in a battle against other servers for a while. Its owner asks <see cref="Remove"/> whether that is over.</summary>
public abstract class APromptObject
{
    protected SceneObject? go;
    protected float duration, point;

    protected APromptObject(SceneObject? template, float duration)
    {
        (this.duration, point) = (duration, Now);
        if (template.Alive() is null)
            return;
        go = EngineObject.Copy(template!);
        go.transform.AttachTo(template!.transform.parent);
    }

    static float Now => (float)TimeSpan.FromTicks(Clock.Steady.Ticks).TotalSeconds;

    /// <summary>True once its time is up: then it is hidden.</summary>
    public virtual bool Remove()
    {
        if (Now <= point + duration)
            return false;
        go.Alive()?.SetActive(false);
        RemoveBefore();
        return true;
    }

    public abstract void Set(object? strObj, Vector3 place, Vector3 other, int flag);
    protected virtual void RemoveBefore() { }

    public virtual void Dispose()
    {
        EngineObject.Destroy(go);
        go = null;
    }

    /// <summary>Shows at a place, for the whole time again, if there is a text.</summary>
    protected void ShowAt(object? text, Vector3 place)
    {
        if (text is not string { Length: > 0 })
            return;
        point = Now;
        if (go.Alive() is not { } shown)
            return;
        shown.transform.localPosition = place;
        shown.SetActive(true);
    }
}

public sealed class CrossBuildingPrompt(SceneObject? template, float duration) : APromptObject(template, duration)
{
    public override void Set(object? strObj, Vector3 place, Vector3 other, int flag) => ShowAt(strObj, place);
}

public sealed class CrossScoreAndExpPromptObject(SceneObject? template, float duration) : APromptObject(template, duration)
{
    public override void Set(object? strObj, Vector3 place, Vector3 other, int flag) => ShowAt(strObj, place);
}

public sealed class CrossChatPromptObject(SceneObject? template, float duration) : APromptObject(template, duration)
{
    public override void Set(object? strObj, Vector3 place, Vector3 other, int flag) { }
}

/// <summary>What a score in a battle against other servers is worth.</summary>
public sealed class CrossBattleTpl : ITemplate<int>
{
    public int ID;
    public short MinScore;
    public int MaxScore;
    [TemplateStrPool] public string RewardID = "", Icon = "";

    public int GetKey() => ID;
}

public sealed class CrossBattleData : TemplateDict<int, CrossBattleTpl>
{
    public static CrossBattleTpl? GetTpl(int point) => TemplateManager.GetTemplateData<CrossBattleData>()?.Query(row => row.MinScore <= point && point <= row.MaxScore);
}
