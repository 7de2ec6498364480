/*
 * Lets someone try the path search by hand: Draw reads buttons and text fields, Frame carries out
 * what was asked, and the two meet in guiCommand and the texts. A place travels from text to
 * vector: a click in CastPoint writes text, the next Draw parses it into wp0 or wp1, and
 * TestFindPath searches between those. The balls at the ends belong to the shared SamplerPoint,
 * while Frame draws the corners that were found. Loading a scene ends in OnSceneDataLoadComplete,
 * which keeps the scene so that Frame can update its view.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Tries ways over the nav grid between two places that are typed or clicked.</summary>
public sealed class NavGridTesting : Script
{
    enum Command { None, Load, PickStart, PickEnd }

    const float Farthest = 2000;

    /// <summary>
    /// Load lasts until the next Frame has served it; a pick stays on until a button or StopPicking
    /// replaces it.
    /// </summary>
    Command guiCommand;
    Vector3 wp0, wp1;
    /// <summary>
    /// The two texts as they were when the balls were last placed, so that Draw doesn't rebuild the
    /// balls each time.
    /// </summary>
    string _shown = "";

    /// <summary>The one that it loaded itself; none beside a <see cref="LoadScene"/>.</summary>
    public GameScene? scene { get; private set; }
    /// <summary>The corners of the last way.</summary>
    public List<Vector3> navCorners { get; private set; } = [];
    public string txt0 { get; set; } = "";
    public string txt1 { get; set; } = "";
    /// <summary>The number of a scene.</summary>
    public string txt2 { get; set; } = "1008";
    /// <summary>What came of the last search.</summary>
    public string Result { get; private set; } = "";
    public bool IsPicking => guiCommand is Command.PickStart or Command.PickEnd;
    public bool IsPointerElsewhere { get; set; }

    protected override void Created() => sceneObject.KeepAcrossScenes();

    /// <summary>Its part of a tool's overlay.</summary>
    public void Draw(Overlay overlay)
    {
        if (!sceneObject.Get<LoadScene>().IsAlive())
        {
            overlay.Row(2);
            txt2 = overlay.Field(txt2);
            if (overlay.Button("LoadScene") && int.TryParse(txt2, CultureInfo.InvariantCulture, out var id))
                LoadScene(id);
        }
        if (overlay.Button("Load"))
            guiCommand = Command.Load;
        overlay.Row(2);
        if (overlay.Button("起始点:", guiCommand == Command.PickStart))
            (guiCommand, txt0) = (Command.PickStart, "");
        txt0 = overlay.Field(txt0);
        overlay.Row(2);
        if (overlay.Button("终点:", guiCommand == Command.PickEnd))
            (guiCommand, txt1) = (Command.PickEnd, "");
        txt1 = overlay.Field(txt1);
        ShowEnds(Parse(txt0, ref wp0), Parse(txt1, ref wp1));
        if (overlay.Button("寻路"))
            TestFindPath();
        if (Result.Length > 0)
            overlay.Label(Result);
    }

    /// <summary>Three numbers; other texts change nothing.</summary>
    static bool Parse(string text, ref Vector3 place)
    {
        var parts = text.Split(',');
        // The invariant culture keeps the point as decimal sign, since the comma parts the
        // numbers: "1,2.5,-3" gives (1, 2.5, -3).
        if (parts.Length != 3 || !float.TryParse(parts[0], CultureInfo.InvariantCulture, out var x) || !float.TryParse(parts[1], CultureInfo.InvariantCulture, out var y) || !float.TryParse(parts[2], CultureInfo.InvariantCulture, out var z))
            return false;
        place = new(x, y, z);
        return true;
    }

    /// <summary>A ball at each end.</summary>
    void ShowEnds(bool hasStart, bool hasEnd)
    {
        if (_shown == txt0 + txt1)
            return;
        _shown = txt0 + txt1;
        var balls = SamplerPoint.getIns();
        // AppendPoint drops points while this is off. ClearPoint then empties the shared list,
        // whoever filled it.
        balls.enableSamplePoint = true;
        balls.ClearPoint();
        if (hasStart)
            balls.AppendPoint(wp0);
        if (hasEnd)
            balls.AppendPoint(wp1);
    }

    /// <summary>Clicks belong to another tool again.</summary>
    public void StopPicking() => guiCommand = Command.None;

    public void LoadScene(int id)
    {
        Config.sceneABPath = $"scenes/{id}";
        AssetManager.LoadSceneData($"Scenes/{id}/Scene", OnSceneDataLoadComplete);
    }

    public void OnSceneDataLoadComplete(Args? args)
    {
        // The old scene goes even when the load brought nothing, and scene is then null.
        scene?.Destroy();
        scene = args is [GameScene loaded, ..] ? loaded : null;
    }

    protected override void Frame()
    {
        if (Camera.Main?.transform is { } eye)
            scene?.UpdateView(eye.position, eye.forward);
        if (guiCommand == Command.Load)
        {
            TestLoad();
            guiCommand = Command.None;
        }
        else if (IsPicking)
            CastPoint();
        // Starts at 1 because each line needs the corner before it; a single corner draws nothing.
        for (var i = 1; i < navCorners.Count; i++)
            DebugLines.Draw(navCorners[i - 1] + Vector3.UnitY * .3f, navCorners[i] + Vector3.UnitY * .3f, new(1, .9f, .2f));
    }

    static void TestLoad()
    {
        if (GameScene.mainScene is not { } shown || !NavGrid.LoadZipedNavGrid(shown.sceneID))
            LogHelper.Error("Load Scene NavGrid Failed!");
    }

    /// <summary>Each click picks anew, until another button is pressed.</summary>
    void CastPoint()
    {
        // The ray comes last, so it is cast only on a frame with a click that counts.
        if (IsPointerElsewhere || !Input.GetMouseDown(PointerButton.Left) || Camera.Main is not { } camera || GameScene.mainScene is not { } shown ||
            !shown.RaycastTerrain(camera.ScreenRay(Input.mousePosition), Farthest, out var point, GameLayer.Mask_Ground))
            return;
        // A hit at (12.34, 5, -7.06) becomes "12.3,5.0,-7.1", and the search uses the rounded
        // place.
        var text = string.Create(CultureInfo.InvariantCulture, $"{point.X:F1},{point.Y:F1},{point.Z:F1}");
        if (guiCommand == Command.PickStart)
            txt0 = text;
        else
            txt1 = text;
    }

    public void TestFindPath()
    {
        var found = new List<Vector3>();
        // Above 0 is success; other values are read as a PathFindingError below. The list goes in
        // by reference, so navCorners takes it only after the call.
        var result = NavGrid.FindPathSync(wp0, wp1, 1.8f, .5f, ref found, 0);
        navCorners = found;
        if (result <= 0)
            LogHelper.InfoFormat("Can not find path from :{0} to:{1}", wp0, wp1);
        Result = result > 0 ? $"{found.Count} corners, {NavGrid.lastVisited} cells" : $"no way ({(NavGrid.PathFindingError)result})";
    }
}
