using System.Diagnostics;
using Vela.Client.Core;

namespace Vela.Drive;

public sealed partial class Scenario // the game behind the interface
{
    static IGameCore? Core => Instance.Contains<Game>() ? Instance.Get<Game>()!.GetCore() : null;

    [Step("prop NAME SIGN VALUE")]
    void Property(string name, string sign, string wanted) => WaitForProperty(name, sign, wanted, seconds: 0);

    /// <summary>Goes on once a property of the role is so.</summary>
    [Step("until NAME SIGN VALUE [SECONDS]")]
    void WaitForProperty(string name, string sign, string wanted, float seconds = Patience)
    {
        game.Frame();
        Until(() => Holds(PropertyOf(name), sign, wanted), seconds, () => $"{name} is {PropertyOf(name)}");
    }

    internal static string PropertyOf(string name)
    {
        var role = Core?.GetCurrentPlayer() ?? throw new StepFailed("there is no role in the world");
        return Watch.TextOf(role.QueryProp(name) ?? throw new StepFailed($"the role has no {name}"));
    }

    /// <summary>Goes on once the role is ready in a scene.</summary>
    [Step("scene ID [SECONDS]")]
    void WaitForScene(int id, float seconds = Patience) =>
        Until(() => GameSceneManager.sceneID == id && ObjectManager.mRole is { IsRoleReady: true }, seconds, () => $"the role is in scene {GameSceneManager.sceneID}");

    /// <summary>Taps somebody in the world, as soon as nothing lies before them.</summary>
    [Step("touch NAME")]
    void Touch(string name)
    {
        const int mostTries = 5;
        for (var tries = 0; tries < mostTries; tries++)
        {
            var place = default(Vector2);
            Until(() => ObjectManager.playerObjects.GetValueOrDefault(name) is { } other && IsInSight(other, out place), Patience, () => $"{name} can't be touched");
            Press(place);
            game.Run(.1f);
            if (Instance.Get<LockTargetControl>()?.LockTarget is { } touched && touched == ObjectManager.playerObjects.GetValueOrDefault(name))
                return;
            game.Run(1); // somebody walks by in front
        }
    }

    internal static bool IsInSight(CGameObject other, out Vector2 place)
    {
        var at = Camera.Main!.WorldToScreen(other.Position + Vector3.UnitY);
        place = new(at.X, at.Y);
        return at.Z > 0 && place.X > 0 && place.Y > 0 && place.X < Screen.width && place.Y < Screen.height && !FirstPersonCameraControl.IsOnInterface(place);
    }

    /// <summary>Where the server has the role.</summary>
    [Step("near X Z METRES", AtServer = true)]
    void Near(float x, float z, float metres)
    {
        game.Run(.5f); // moves are told now and then
        var place = PlayerThere?.Place ?? throw new StepFailed("there is no role in the world");
        if (Vector2.Distance(place, new(x, z)) > metres)
            throw new StepFailed($"the role is at {place.X:0.0} {place.Y:0.0}");
    }

    static bool Holds(string value, string sign, string wanted)
    {
        if (!double.TryParse(value, out var a) || !double.TryParse(wanted, out var b))
            return sign switch { "=" => value == wanted, "!=" => value != wanted, _ => throw new StepFailed($"\"{value}\" can't be compared with {sign}") };
        return sign switch
        {
            "=" => a == b, "!=" => a != b, ">" => a > b, ">=" => a >= b, "<" => a < b, "<=" => a <= b,
            _ => throw new StepFailed($"{sign} is none of = != > >= < <="),
        };
    }

    [Step("count KIND SIGN NUMBER")]
    void CountObjects(string kind, string sign, string number)
    {
        game.Frame();
        var count = Count(kind);
        if (!Holds(count.ToString(), sign, number))
            throw new StepFailed($"there are {count}");
    }

    /// <summary>
    /// How many of a kind the client sees: players beside the own role, monsters, or npcs; or ghosts, which it still shows
    /// though the scene doesn't have them.
    /// </summary>
    static int Count(string kind)
    {
        if (kind == "ghost")
            return ObjectManager.mObjects.mList.Count(static ident => Core!.GetSceneObject(ident) is null);
        var scene = Core?.GetCurrentScene();
        if (scene is null)
            return 0;
        return scene.GetObjectList().Cast<IGameSceneObject>().Count(o => o != Core!.GetCurrentPlayer() && KindOf(o) == kind);
    }

    static string KindOf(IGameSceneObject o)
    {
        const int player = 2;
        var (type, script) = (0, "");
        o.QueryPropInt("Type", ref type);
        o.QueryPropString("Script", ref script);
        return type == player ? "player" : script.Contains("Monster") ? "monster" : "npc";
    }

    /// <summary>Presses on a villager, or on the name above it.</summary>
    [Step("greet NPC [plate]")]
    void Greet(int npc, string part = "")
    {
        Await("the world to take taps", static () => !UIManager.IsBetweenPanels);
        if (ObjectManager.FindCNpcObjectByNpcID(npc) is not { mFBX: { } figure } found || Camera.Main is not { } eye)
            throw new StepFailed($"{npc} is not in sight");
        var place = eye.WorldToScreen(figure.transform.position + Vector3.UnitY);
        if (part == "plate")
        {
            var plates = UIManager.GetPanelScript<PlayerHeadPanel>()?.GetFuncNpcItems();
            var plate = plates?.Find(plate => plate.obj == found) ?? throw new StepFailed($"{npc} has no plate");
            ListPool<HeadInfoItem>.Recycle(plates);
            Until(() => plate is { IsAway: false, sceneObject.activeInHierarchy: true }, Patience, () => $"the name of {npc} is hidden");
            place = new(Finder.PlaceOf(plate.sceneObject), 0);
        }
        if (UIEvents.IsLate(new(place.X, place.Y)))
        {
            game.Run(.5f); // a press would still be meant for what lay there
            Greet(npc, part);
            return;
        }
        var hits = new List<PointerHit>();
        UIEvents.Raycast(new(place.X, place.Y), hits);
        if (hits is [{ SceneObject: { name: not "RootNode" } top }, ..])
            throw new StepFailed($"{npc} is covered by {Finder.PathOf(top)}");
        Press(new(place.X, place.Y));
        game.Run(.1f);
    }

    /// <summary>A line for the sample server's console.</summary>
    [Step("server LINE…", AtServer = true)]
    void Server(string[] words)
    {
        try
        {
            var answer = game.Server.World.Console.Run(string.Join(' ', words), PlayerThere);
            if (answer.Length > 0)
                output.WriteLine($"         {answer}");
        }
        catch (ArgumentException e)
        {
            throw new StepFailed(e.Message);
        }
        game.Run(.2f);
    }

    /// <summary>Something goes wrong beside the frames, where nobody catches it.</summary>
    [Step("crash TEXT")]
    void Crash(string text)
    {
        var thread = new Thread(() => throw new InvalidOperationException(text));
        thread.Start();
        thread.Join();
    }

    /// <summary>Error lines in the log so far.</summary>
    [Step("errors NUMBER")]
    void Errors(int number)
    {
        if (game.Errors.Count != number)
            throw new StepFailed($"there are {game.Errors.Count} error lines");
    }

    /// <summary>The longest frame since the last step of this kind, and the one with the most work, with what that was. It may have so many milliseconds of work; a live game alone tells it as players see it.</summary>
    [Step("longest [MILLISECONDS]")]
    void Longest(double most = double.MaxValue)
    {
        var work = game.MostWork;
        var steps = string.Join(", ", game.HeaviestSteps.Select(static step => $"{step.Name} {step.Time:0.0}"));
        output.WriteLine($"         {game.LongestFrame:0.0} ms, {work:0.0} ms of work: {steps}; {game.Compiled.Time:0.0} of it to compile {game.Compiled.Methods} methods, {game.Cleared:0.0} to clear memory");
        game.LongestFrame = game.MostWork = 0;
        if (work > most)
            throw new StepFailed($"a frame had {work:0.0} ms of work: {steps}");
    }

    /// <summary>What a frame costs at this place.</summary>
    [Step("stats")]
    void Stats() => game.Draw(Measure);

    void Measure()
    {
        const int frames = 60;
        game.Run(1);
        var (bytes, work, watch) = (GC.GetAllocatedBytesForCurrentThread() - game.BytesOfServer, Environment.CpuUsage.TotalTime, Stopwatch.StartNew());
        for (var i = 0; i < frames; i++)
            game.Frame();
        var device = GraphicsDevice.Current;
        output.WriteLine($"         {watch.Elapsed.TotalMilliseconds / frames:0.0} ms a frame, {(Environment.CpuUsage.TotalTime - work).TotalMilliseconds / frames:0.0} ms of all processors, " +
            $"{(GC.GetAllocatedBytesForCurrentThread() - game.BytesOfServer - bytes) / frames} bytes allocated by the client" +
            (device is null ? "" : $", {device.DrawCalls} draw calls, {device.Triangles} triangles"));
        TellWhoAllocates();
    }

    void TellWhoAllocates()
    {
        const int frames = 60, told = 6;
        var (before, steps) = (ProfilerSampler.Listener, new FrameSteps(GC.GetAllocatedBytesForCurrentThread));
        ProfilerSampler.Listener = steps;
        game.Frame(); // the listener itself needs room for the names
        steps.Clear();
        for (var i = 0; i < frames; i++)
            game.Frame();
        ProfilerSampler.Listener = before;
        foreach (var (name, bytes) in steps.Largest(told).Where(static step => step.Sum >= frames))
            output.WriteLine($"         {bytes / frames} bytes by {name}");
    }
}
