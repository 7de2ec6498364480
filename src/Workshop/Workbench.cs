/*
 * Runs the scene editor: it draws the tool column, applies the tool in hand where the pointer
 * meets the ground, and switches between a flying camera and a walking figure. `Open` builds and
 * wires the objects, `Frame` starts the first load, and `Begin` resets what belongs to a scene
 * whenever the loader reports one. After that each `Frame` draws the overlay first, where buttons
 * change the state, and then lets the pointer act on it. `_taken` names the tool in hand and
 * decides whether the left button paints, changes cells or sends the walker. Roads and rows are
 * set in the scene first and handed to `Work` by their own buttons.
 */
using Vela.Client;
using Vela.Content.Kinds;
using Vela.Engine;

namespace Vela.Workshop;

/// <summary>The scene, a camera that flies through it, and the tools on the left.</summary>
public sealed class Workbench : Script
{
    const float Farthest = 400, StrokesPerSecond = 12, WalkerSpeed = 7, FlyingWheel = 1, WalkingWheel = 10, AboveGround = 1, MetresPerStroke = .3f;
    const string LetIn = "Let in", KeepOut = "Keep out";
    const string Rows = "Prefabs/Village/Fence", Villager = "Prefabs/Avatar/Npc/1003";

    static readonly (string Name, LODTerrainTool Tool, int Direction)[] Shapes =
        [("Raise", LODTerrainTool.PaintHeight, 1), ("Lower", LODTerrainTool.PaintHeight, -1), ("Smooth", LODTerrainTool.SmoothHeight, 1), ("Level", LODTerrainTool.SetHeight, 1)];

    readonly Overlay _overlay = new();
    readonly DAnimatorControl _animators = new();
    SceneTasterScene _stage = null!;
    LoadScene _loader = null!;
    NavGridTesting _ways = null!;
    PathPointCreator _road = null!;
    EditorCameraControl _flight = null!;
    SceneTaster? _walker;
    SceneObject? _grid, _row;
    string _rowOf = Rows, _rowCount = "6", _note = "";
    /// <summary>
    /// `_isOpen` says the first load was asked for. `_isWarned` lets the next try to leave pass,
    /// until painting, saving or a new scene resets it. `_isLed` is the walker's `navWalk` of the
    /// last frame.
    /// </summary>
    bool _isOpen, _isWarned, _isLed;
    /// <summary>
    /// Seconds until the held button paints again, and the strength chosen with "More" and "Less".
    /// </summary>
    float _untilStroke, _strength = .5f;
    int _direction = 1;
    Marks? _marks;
    /// <summary>The name of the tool in hand.</summary>
    string? _taken;
    /// <summary>Tiles whose ground is made of the scene's heights.</summary>
    readonly HashSet<LODTerrain> _whole = [];

    /// <summary>None before the scene is there.</summary>
    public GroundTools? Tools { get; private set; }
    /// <summary>
    /// Null from `Begin` until the first full frame of a loaded scene, and for as long as no recipe
    /// is found for it.
    /// </summary>
    public SceneHandWork? Work { get; private set; }
    public GameScene? Scene => _loader.scene;
    public Overlay Overlay => _overlay;

    /// <summary>
    /// No scene is loaded here. The number is only left with the loader as text, and `Frame` reads
    /// it once the loader has finished its own start.
    /// </summary>
    public static Workbench Open(int id)
    {
        GameScene.SampleMode = true;
        var timers = new SceneObject(nameof(TimerManager));
        timers.KeepAcrossScenes();
        timers.Add<TimerManager>();
        var eye = new SceneObject("Eye") { tag = "MainCamera" };
        var camera = eye.Add<Camera>();
        (camera.far, camera.cullingMask) = (Farthest, ~GameLayer.Mask_UI);
        (eye.transform.position, eye.transform.localEulerAngles) = (new(0, 30, -45), new(28, 0, 0));
        var root = new SceneObject("Workbench");
        var input = root.Add<SceneInputControl>();
        var bench = root.Add<Workbench>();
        bench._loader = root.Add<LoadScene>();
        (bench._loader.showMenu, bench._loader._sceneID, bench._loader.loadType) = (false, id.ToString(), LoadScene.LoadType.Bundle);
        // The loader and the window share one question, so a warning given to one also counts for
        // the other.
        bench._loader.mayLeave = GameWindow.MayClose = bench.MayLeave;
        bench._ways = root.Add<NavGridTesting>();
        bench._stage = root.Add<SceneTasterScene>();
        bench._road = new SceneObject("Road").Add<PathPointCreator>();
        bench._flight = EditorCameraControl.Make(input, camera);
        (input.isOnInterface, input.scrollWheelScale) = (_ => bench._overlay.HasPointer, FlyingWheel);
        bench._loader.OnSceneLoaded = bench.Begin;
        return bench;
    }

    /// <summary>Warns once of what isn't saved.</summary>
    bool MayLeave()
    {
        // Leaving is free after a warning, or when the tools have no changes and there is no
        // `editMeta` either. Without tools there are no changes.
        if (_isWarned || Tools?.hasChanges != true && NavGridGenerater.editMeta is null)
            return true;
        (_isWarned, _note) = (true, "This isn't saved. Once more to leave it.");
        return false;
    }

    void Begin(GameScene scene)
    {
        // `Walk` is a switch, so it may be called only while there is a walker: otherwise it would
        // start one.
        if (_walker is not null)
            Walk();
        ForgetRoad();
        _marks?.Clear();
        Destroy(_grid);
        Destroy(_row);
        Tools?.brush.Dispose();
        // The lambda reads the field `_grid` at each call, so it follows the grid being shown or
        // hidden later, and redraws just the changed tile.
        Tools = new(scene) { walkChanged = tile => { if (_grid.Alive() is { } grid) NavGridDrawer.DrawTerrainNavGrid(grid, tile); } };
        Tools.TakeRoundBrush(12);
        Work = null; // once the pictures of the ground are there
        (_grid, _row, _note, _taken, _isWarned) = (null, null, "", null, false);
        // Forgets the old scene's tiles, so that `Frame` rebuilds each tile of the new one.
        _whole.Clear();
        var eye = Camera.Main!.transform;
        eye.position = eye.position with { Y = scene.SampleHeight(eye.position, interpolation: true) + 22 };
    }

    protected override void Frame()
    {
        if (!_loader.finishInit)
            return;
        // Asks for the first scene only. Later ones come through the loader's own part of the
        // overlay.
        if (!_isOpen)
            _loader.Load(int.Parse(_loader._sceneID));
        _isOpen = true;
        // Until the scene is complete only the scene column is drawn, so no tool can touch a
        // half-loaded scene.
        if (Scene is not { loadSceneComplate: true } scene || Tools is not { } tools)
        {
            _overlay.Begin();
            DrawScenes();
            _overlay.End();
            return;
        }
        Work ??= SceneHandWork.FindRecipe("content", _loader.sceneID) is { } recipe ? new(scene, recipe) : null;
        foreach (var unit in scene.StaticUnits)
            if (unit.combinUnitIDs.Count > 0) // its parts show by themselves
                unit.ins.Alive()?.SetActive(false);
        // `Add` is true only the first time, so each living terrain is rebuilt once. As this runs
        // every frame, tiles that come alive later are caught too.
        foreach (var tile in scene.Tiles)
            if (tile.terrain.Alive() is { } terrain && _whole.Add(terrain))
            {
                _whole.RemoveWhere(static ground => !ground.IsAlive()); // their region went
                TerrainEdits.Rebuild(tile, grassAround: 0); // changed tiles and others share their edges then
            }
        Draw(scene, tools);
        // Drawing includes the loader's controls, which may change the scene. The local `scene`
        // would then be the old one, so the rest waits for the next frame.
        if (Scene != scene)
            return;
        if (_walker is null)
            KeepInside(scene, Camera.Main!.transform);
        Keys(tools);
        // Both use the left button, so only one of them runs in a frame.
        if (_taken is LetIn or KeepOut)
            ChangeCell(scene);
        else
            PaintAtPointer(tools);
        if (_walker is { } walker)
            Lead(walker);
        _ways.IsPointerElsewhere = _overlay.HasPointer;
    }

    /// <summary>Below the ground and beyond the scene there is nothing to see.</summary>
    static void KeepInside(GameScene scene, Transform eye)
    {
        // The scene lies around the origin, so half its size is the limit: a width of 300 allows X
        // from -150 to 150.
        var (place, rim) = (eye.position, new Vector3(scene.terrainConfig.sceneWidth, 0, scene.terrainConfig.sceneHeight) / 2);
        eye.position = new(Math.Clamp(place.X, -rim.X, rim.X), Math.Max(place.Y, scene.terrainData!.GetHeightInWorld(place) + AboveGround), Math.Clamp(place.Z, -rim.Z, rim.Z));
    }

    // The tools

    void Draw(GameScene scene, GroundTools tools)
    {
        // Buttons are drawn and asked in one call, so what a click changes already holds for the
        // lines drawn after it. Everything must stay between `Begin` and `End`.
        _overlay.Begin();
        _overlay.Label($"Ground   {tools.brush.size} m wide, {_strength:0.0} strong");
        _overlay.Row(4);
        foreach (var (name, tool, direction) in Shapes)
            if (_overlay.Button(name, _taken == name))
                Take(tools, name, tool, direction);
        _overlay.Row(4);
        // The enum's names are both the button texts and the values of `_taken`, so they mustn't
        // equal another tool's name.
        foreach (var layer in Enum.GetValues<GroundTools.Layer>())
            if (_overlay.Button(layer.ToString(), _taken == layer.ToString()))
            {
                tools.layer = layer;
                Take(tools, layer.ToString(), LODTerrainTool.PaintTexture, 1);
            }
        foreach (var plant in Enum.GetValues<GroundTools.Plant>())
        {
            // Starts a new row at these two plants, which relies on the order of the enum.
            if (plant == GroundTools.Plant.Meadow)
                _overlay.Row(3);
            else if (plant == GroundTools.Plant.Reeds)
                _overlay.Row(2);
            if (_overlay.Button(plant.ToString(), _taken == plant.ToString()))
            {
                tools.plant = plant;
                Take(tools, plant.ToString(), LODTerrainTool.PaintDetail, 1);
            }
        }
        if (_overlay.Button("Mow", _taken == "Mow"))
            Take(tools, "Mow", LODTerrainTool.CleanDetail, 1);
        _overlay.Row(4);
        // The width moves in steps of 4 and stays between 4 and 64: from 62 it goes to 64, not 66.
        if (_overlay.Button("Wider"))
            tools.TakeRoundBrush(Math.Min(tools.brush.size + 4, 64));
        if (_overlay.Button("Finer"))
            tools.TakeRoundBrush(Math.Max(tools.brush.size - 4, 4));
        if (_overlay.Button("More"))
            _strength = Math.Min(_strength + .1f, 2);
        if (_overlay.Button("Less"))
            _strength = Math.Max(_strength - .1f, .1f);
        _overlay.Row(3);
        if (_overlay.Button($"Undo {tools.recorder.count}"))
            tools.Undo();
        if (_overlay.Button(tools.recorder.canRedo ? "Redo" : "-"))
            tools.Redo();
        if (_overlay.Button("Save"))
            Save();

        _overlay.Label("Ways");
        if (_overlay.Button("Show where one can stand", _grid.IsAlive()))
            ShowGrid(scene);
        if (_grid.IsAlive())
        {
            _overlay.Row(2);
            foreach (var name in new[] { LetIn, KeepOut })
                if (_overlay.Button(name, _taken == name))
                    Take(name);
        }
        _ways.Draw(_overlay);
        // Picking a point for a way and holding a tool exclude each other. Here picking drops the
        // tool, and `Take` stops the picking.
        if (_ways.IsPicking)
            _taken = null;
        if (_overlay.Button(_walker is null ? "Walk" : "Fly on", _walker is not null))
            Walk();

        _overlay.Label($"Road   {_road.PointNum} points");
        _overlay.Row(3);
        if (_overlay.Button("Add point"))
            AddRoadPoint();
        if (_overlay.Button("Forget"))
            ForgetRoad();
        if (_overlay.Button("Write"))
            WriteRoad();

        _overlay.Label("Rows of things");
        _rowOf = _overlay.Field(_rowOf);
        _overlay.Row(3);
        _rowCount = _overlay.Field(_rowCount);
        if (_overlay.Button("Set"))
            SetRow();
        if (_overlay.Button("Keep"))
            KeepRow();
        if (_overlay.Button("Show what things are", _marks is not null))
        {
            // The icons are objects in the scene, so they are destroyed before the reference to
            // them is dropped.
            _marks?.Clear();
            _marks = _marks is null ? new() : null;
        }

        DrawScenes();
        _overlay.Label(_walker is null ? "WASD, Q, E, wheel fly   right button turns   left paints" : "WASD or a click walk   right button turns");
        // Shows the loader's hit point if it has one, else the ground under the pointer, else an
        // empty line that keeps the place.
        _overlay.Label(_loader.hited || PointAt(out _) ? Place(_loader.hited ? _loader.hitPoint : PointAt(out var far) ? far : default) : "");
        if (_grid.Alive() is { } grid)
            _overlay.Label(NavGridDrawer.Pick(grid, Camera.Main!.ScreenRay(Input.mousePosition), out var x, out var z, out var index, out _) ? CellNotes.Of(scene, x, z, index) : "");
        if (_marks is not null)
            _overlay.Label(_marks.Update(scene));
        if (_note.Length > 0)
            _overlay.Label(_note);
        _overlay.End();
    }

    static string Place(Vector3 place) => $"x {place.X:0.0}   z {place.Z:0.0}   height {place.Y:0.0}";

    /// <summary>Above on the right: which scene it is, and how it is seen.</summary>
    void DrawScenes()
    {
        _overlay.Column(900, 8, 372);
        _overlay.Row(2);
        _overlay.Label($"Scene {_loader.sceneID}");
        _loader.Draw(_overlay);
    }

    void Take(GroundTools tools, string name, LODTerrainTool tool, int direction)
    {
        (tools.brush.tool, _direction) = (tool, direction);
        Take(name);
    }

    /// <summary>The same button puts it away.</summary>
    void Take(string name)
    {
        _taken = _taken == name ? null : name;
        _ways.StopPicking();
    }

    /// <summary>
    /// Only the frame in which Z or Y goes down counts, so holding the key takes back one step.
    /// </summary>
    void Keys(GroundTools tools)
    {
        if (!Input.GetKey(Key.Control))
            return;
        if (Input.GetKeyDown(Key.Z))
            tools.Undo();
        else if (Input.GetKeyDown(Key.Y))
            tools.Redo();
    }

    void PaintAtPointer(GroundTools tools)
    {
        // Nothing is painted here, but a release must still end the stroke: it may have begun on
        // the ground and been let go over the overlay.
        if (_taken is null || _overlay.HasPointer || !PointAt(out var place))
        {
            tools.brush.setBrushVisible(false);
            if (Input.GetMouseUp(PointerButton.Left))
                tools.EndStroke();
            return;
        }
        tools.brush.place = place;
        tools.brush.Draw();
        if (Input.GetMouseUp(PointerButton.Left))
            tools.EndStroke();
        // The countdown runs only while the button is held. At 30 frames a second, 1/12 goes .083,
        // .05, .017, -.017, so it paints on every third frame.
        if (!Input.GetMouse(PointerButton.Left) || (_untilStroke -= Clock.Delta) > 0)
            return;
        (_untilStroke, _isWarned) = (1 / StrokesPerSecond, false);
        if (tools.brush.tool == LODTerrainTool.SetHeight && Input.GetMouseDown(PointerButton.Left))
            tools.brush.targetHeight = place.Y; // it levels to where it began
        // Raise at strength .5 passes .5 * 1 * .3 = .15, and Lower passes -.15. Tools that don't
        // set heights get the plain strength.
        tools.Paint(place, _strength * _direction * (tools.brush.tool is LODTerrainTool.PaintHeight or LODTerrainTool.SetHeight ? MetresPerStroke : 1));
    }

    bool PointAt(out Vector3 place)
    {
        place = default;
        // The last part is there to assign: it stores the hit in `place` and compares it with
        // itself. On a miss `place` stays at its default and the result is false.
        return GroundRay.Meet(Scene!, Camera.Main!.ScreenRay(Input.mousePosition), Farthest) is { } met && (place = met) == met;
    }

    public void Save()
    {
        if (Work is null)
        {
            _note = "No recipe makes this scene.";
            return;
        }
        Work.Save();
        (Tools!.hasChanges, _isWarned, _note) = (false, false, "Saved. ./play shows it.");
    }

    // Where one can stand and go

    void ShowGrid(GameScene scene)
    {
        if (_grid.IsAlive())
        {
            Destroy(_grid);
            _grid = null;
            return;
        }
        // The keys of `ways` hold both ends of a link. They are split into pairs and given to the
        // drawer before the grid is drawn.
        var shown = new NavPath();
        NavGrid.GetNavPaths(shown);
        NavGridDrawer.navLinks = [.. shown.ways.Keys.Select(static key =>
        {
            NavPath.SplitPathKey(key, out var from, out var to);
            return new NavLink(new(from), new(to));
        })];
        _grid = NavGridDrawer.DrawNavGrid(scene);
    }

    /// <summary>Decides by hand who can go where the pointer is.</summary>
    void ChangeCell(GameScene scene)
    {
        // Asks for a held button rather than a click, so dragging changes each cell the pointer is
        // found on.
        if (_overlay.HasPointer || !Input.GetMouse(PointerButton.Left) || _grid.Alive() is not { } grid ||
            !NavGridDrawer.Pick(grid, Camera.Main!.ScreenRay(Input.mousePosition), out var x, out var z, out var index, out var kind))
            return;
        // "Keep out" makes an edge. "Let in" makes a roof for an index above 0 and ground for
        // index 0.
        var wanted = _taken == KeepOut ? NavGridCellData.SurfaceType.Edge : index > 0 ? NavGridCellData.SurfaceType.Roof : NavGridCellData.SurfaceType.Ground;
        if (kind == wanted)
            return;
        // The cell is written first, because the next line reads it back to note the edit with its
        // new value. Last, only the tile it lies in is drawn again.
        NavGrid.SetCellSurfaceType(x, z, index, (int)wanted);
        NavGridGenerater.MarkNavGridEdit(x, z, index, NavGrid.GetCellWithIndex(x, z, out _));
        NavGridDrawer.DrawTerrainNavGrid(grid, scene.GetTileAt(NavGrid.CellMiddle(new(x, z, index))));
    }

    /// <summary>
    /// Switches between flying and walking, and `_walker` tells which it is now. The wheel scale is
    /// chosen before that field changes, so null there means that walking is about to begin.
    /// </summary>
    void Walk()
    {
        (_taken, _loader.inputCtrl!.scrollWheelScale) = (null, _walker is null ? WalkingWheel : FlyingWheel);
        _ways.StopPicking();
        if (_walker is { } walker)
        {
            _walker = null;
            Destroy(walker.sceneObject);
            (_flight.enabled, _loader.targetAvater) = (true, null);
            return;
        }
        // Flying is turned off while the walker leads the camera, and turned on again when it is
        // put away.
        _flight.enabled = false;
        var figure = Figure();
        _walker = SceneTaster.MakeATaster(_loader.inputCtrl!, figure);
        _walker.motionSpeed = WalkerSpeed;
        var eye = Camera.Main!.transform;
        // Starts where the middle of the view meets the ground, or under the camera if nothing is
        // met within 400.
        var place = GroundRay.Meet(Scene!, new(eye.position, eye.forward), Farthest) ?? eye.position;
        _walker.target!.position = place with { Y = Scene!.SampleHeight(place, interpolation: true) };
        _loader.targetAvater = _walker.sceneObject;
        (_stage.tasterAvater, _stage.taster) = (figure, _walker);
        // The stage must have its figure and walker by now, so both are set just above.
        _stage.OnSceneLoaded();
        _walker.SetCameraPosition(Camera.Main);
    }

    /// <summary>A villager who walks and stands as people do.</summary>
    SceneObject? Figure()
    {
        if (AssetManager.Load(Villager, AssetManager.TYPERES.ETE_PREFAB) is not SceneObject template)
            return null;
        var figure = Copy(template);
        AssetManager.Unload(template);
        _animators.AlloceAgent(figure);
        // "Run" and "Idle" have their own state and clip; every other name plays AC_IDLE_FREE as
        // an action. Only "IdleFree" also passes AC_IDLE_NOR as the last argument.
        _stage.tasterAnim = name => _animators.PlayAgent(figure, name switch { "Run" => DAnimatorControl.CustomState.Move, "Idle" => DAnimatorControl.CustomState.Idle, _ => DAnimatorControl.CustomState.Action },
            name switch { "Run" => AnimDefine.AC_RUN_NOR, "Idle" => AnimDefine.AC_IDLE_NOR, _ => AnimDefine.AC_IDLE_FREE }, name == "IdleFree" ? AnimDefine.AC_IDLE_NOR : "");
        _stage.tasterAnim("Idle");
        return figure;
    }

    /// <summary>A click on the ground sends it there.</summary>
    void Lead(SceneTaster walker)
    {
        // A distance for this frame, not a speed per second: 7 at 1/30 second is about .23. It has
        // to be worked out anew as frame times change.
        walker.navWalkSpeed = WalkerSpeed * Clock.Delta;
        if (_taken is null && !_ways.IsPicking && !_overlay.HasPointer && Input.GetMouseDown(PointerButton.Left) && PointAt(out var goal))
        {
            walker.NavigateTo(goal, isEditing: true);
            _note = walker.navWalk ? "" : "No way leads there.";
        }
        // Called only in the frame where walking starts or ends. `_isLed` still has the old value
        // here, so `ended` is true exactly when the walker has just stopped.
        if (_isLed != walker.navWalk)
            _stage.OnMotionAStep(Camera.Main!, default, ended: _isLed);
        _isLed = walker.navWalk;
    }

    // What goes into the recipe

    /// <summary>In the middle of the picture.</summary>
    void AddRoadPoint()
    {
        var eye = Camera.Main!.transform;
        // Uses the middle of the view, not the pointer, which is on the button at that moment.
        // Without ground ahead no point is added.
        if (GroundRay.Meet(Scene!, new(eye.position, eye.forward), Farthest) is not { } place)
            return;
        _road.MoveTo(place);
        _road.CreateNewPoint();
    }

    void ForgetRoad()
    {
        // Goes from the last point to the first, and ends only because `DeletePoint` takes the
        // point out of the list.
        while (_road.Points.Count > 0)
            _road.DeletePoint(_road.Points[^1]);
    }

    void WriteRoad()
    {
        if (_road.Points.Count < 2)
        {
            _note = "A road has two points at least.";
            return;
        }
        _road.OutPut();
        // `Select` is lazy, so the points have to be read before `ForgetRoad` empties the list.
        Work?.AddPath(_road.Points.Select(static point => point.Pos), width: 2.4f);
        ForgetRoad();
        _note = "It is in the recipe: the next ./scene or ./play shows it.";
    }

    void SetRow()
    {
        // A row that wasn't kept is replaced, and it goes even if the new one can't be made.
        Destroy(_row);
        _row = null;
        var eye = Camera.Main!.transform;
        // The prefab is loaded last, after the count (1 to 100) and the ground have passed, so a
        // failure leaves nothing to unload.
        if (!int.TryParse(_rowCount, out var count) || count is < 1 or > 100 || GroundRay.Meet(Scene!, new(eye.position, eye.forward), Farthest) is not { } place ||
            AssetManager.Load(_rowOf, AssetManager.TYPERES.ETE_PREFAB) is not SceneObject template)
        {
            _note = $"There is no {_rowOf}, or no ground ahead.";
            return;
        }
        _row = new("Row");
        _row.transform.AttachTo(GameScene.StaticInsRoot);
        _row.transform.position = place;
        _row.transform.localEulerAngles = new(0, eye.localEulerAngles.Y, 0);
        _row.Add<LineUpBehavior>().offset = new(3, 3);
        for (; count > 0; count--)
            Copy(template).transform.SetParent(_row.transform, keepWorld: false);
        var rows = _row.Get<LineUpBehavior>()!;
        // Lining up comes before the loop below, which takes each thing's X and Z to find its
        // height.
        rows.LineUp();
        for (var i = 0; i < _row.transform.childCount; i++) // each stands on its own ground
            if (_row.transform.GetChild(i) is var thing)
                thing.position = thing.position with { Y = Scene!.terrainData!.GetHeightInWorld(thing.position) };
        AssetManager.Unload(template);
    }

    void KeepRow()
    {
        if (_row.Alive() is not { } row)
            return;
        // Each thing gives its own place, but all share the row's turn about Y. Dropping the
        // reference without destroying the row lets it stay, and the next `SetRow` can't remove
        // it.
        Work?.AddProps(_rowOf, Enumerable.Range(0, row.transform.childCount).Select(i => (row.transform.GetChild(i).position, row.transform.localEulerAngles.Y)));
        (_row, _note) = (null, "They are in the recipe, and stay.");
    }
}

/// <summary>Where a ray meets the ground as it is now, also where it was just changed.</summary>
static class GroundRay
{
    /// <summary>
    /// Walks along the ray in steps of .5 and returns the first sample inside the scene that is at
    /// or below the ground, so the hit can lie up to one step past the surface. Samples beyond the
    /// rim are passed over, not taken as the end. With a direction of length 1 and 400 as the limit
    /// it takes at most 800 samples, then gives null.
    /// </summary>
    public static Vector3? Meet(GameScene scene, Ray ray, float farthest)
    {
        const float step = .5f;
        for (var away = 0f; away < farthest; away += step)
        {
            var place = ray.Origin + ray.Direction * away;
            if (MathF.Abs(place.X) < scene.terrainConfig.sceneWidth / 2f && MathF.Abs(place.Z) < scene.terrainConfig.sceneHeight / 2f && place.Y <= scene.terrainData!.GetHeightInWorld(place))
                return place;
        }
        return null;
    }
}
