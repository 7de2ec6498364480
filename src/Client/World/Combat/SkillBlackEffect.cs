namespace Vela.Client;

/// <summary>Two dark bands, above and below the fight, with the art of the role's job: for a great skill.</summary>
public class SkillBlackEffect : PanelLogic
{
    const float Height = 300, OutOfSight = 1400, SlideSeconds = .18f, Stays = .7f;

    UIRect img = null!, img2 = null!;
    Dictionary<int, SceneObject[]> skillImage = [], skillImage2 = [];

    public override void OnInit()
    {
        base.OnInit();
        (img, img2) = (Child<UIRect>("Image"), Child<UIRect>("Image2"));
        (skillImage, skillImage2) = (ByJob(img), ByJob(img2));
    }

    /// <summary>The children are named by the jobs.</summary>
    static Dictionary<int, SceneObject[]> ByJob(UIRect band) =>
        Enumerable.Range(0, band.childCount).Select(i => band.GetChild(i).sceneObject).GroupBy(static art => TemplateUtilTools.IntParse(art.name)).ToDictionary(static job => job.Key, static job => job.ToArray());

    /// <param name="showParams">1 for the art on the lower band; otherwise it is on the upper one.</param>
    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        GameSceneManager.mSceneChanged.AppendCalls(OnSceneChanged);
        Show(showParams is [int flag, ..] ? flag : 0);
    }

    public void Show(int flag)
    {
        const int lower = 1;
        var job = (Role?.job ?? 0) % 10;
        var (empty, full) = flag == lower ? (skillImage, skillImage2) : (skillImage2, skillImage);
        foreach (var art in empty.Values.SelectMany(static art => art))
            art.SetActive(false);
        foreach (var (owner, all) in full)
            foreach (var art in all)
                art.SetActive(owner == job);
        Slide(img, from: -OutOfSight, y: Height);
        Slide(img2, from: OutOfSight, y: -Height).OnEnd(() => img2.AnchorXTo(0, Stays).OnEnd(OnEndAniOver));
    }

    static Tween Slide(UIRect band, float from, float y)
    {
        Tween.KillAll(band);
        band.anchoredPosition = new(from, y);
        return band.AnchorXTo(0, SlideSeconds);
    }

    public void OnEndAniOver() => HideSelf();

    void OnSceneChanged(Args? args) => HideSelf();

    protected override void OnLeave()
    {
        GameSceneManager.mSceneChanged.RemoveCalls(OnSceneChanged);
        Tween.KillAll(img);
        Tween.KillAll(img2);
    }
}
