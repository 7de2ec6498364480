/*
 * Compares the processor time of frames with and without something that changes the picture, in
 * the running game. Run starts a game in a temporary folder, plays it into the village and lets
 * InTurns switch Show's effects on and off at each quality, then does the same with the camera's
 * mask behind an open page. InTurns fills the two lists of times, which hold only the latest
 * comparison, so Middle has to read them before the next one.
 */
using Vela.Client;
using Vela.Drive;
using Vela.Engine;

namespace Vela.Bench;

[Bench("picture", "the village with and without what changes the picture, in turns")]
sealed class PictureBench : IBench
{
    /// <summary>
    /// Each side gets 12 rounds with 8 - 3 = 5 counted frames, so 60 times.
    /// </summary>
    const int Rounds = 24, FramesPerRound = 8, FramesToSettle = 3;

    readonly List<double> _with = [], _without = [];

    public void Run(Report report)
    {
        var folder = Directory.CreateTempSubdirectory("vela-bench-").FullName;
        using (var game = new GameHost(new() { Drawn = true, Folder = folder }))
        {
            Play(game, "login Ann pw", "wait panel PlayerMainPanel", "wait idle 3");
            foreach (var (quality, most) in new[] { (GameQuality.SUPER_LOW, 100), (GameQuality.LOW, 105), (GameQuality.MIDDLE, 110), (GameQuality.HIGH, 115) })
            {
                SystemSetting.ImageQuality = quality;
                game.Draw(() => InTurns(game, Show));
                report.Note($"{quality}: a plain frame", Middle(_without), " ms of all processors");
                report.Share("  with all that the quality shows", Middle(_with) / Middle(_without) * 100, most);
            }
            var eye = Camera.Main!;
            // InTurns has left the effects on, so this picture is made with all that HIGH shows.
            game.Draw(() => report.Count("bytes allocated by a picture of the world", Measure.Bytes(eye.Render), 0));
            Play(game, "tap PlayerMainPanel/BtnBag", "wait panel RoleInfoPanel", "wait idle 1");
            const int nothingThere = 1 << 31;
            // The change here is hiding: _with gets the frames whose mask is 0, _without those
            // that still have a layer bit set. The share below therefore says what is left of the
            // cost once the mask is 0.
            game.Draw(() => InTurns(game, hidden => eye.cullingMask = hidden ? 0 : nothingThere));
            report.Note("behind a page: a frame with sky", Middle(_without), " ms of all processors");
            report.Share("  without", Middle(_with) / Middle(_without) * 100, 50);
        }
        Directory.Delete(folder, recursive: true);
    }

    static void Play(GameHost game, params string[] steps)
    {
        var told = new StringWriter();
        if (!new Scenario(game, told, shots: null).Play(steps))
            throw new InvalidOperationException(told.ToString());
    }

    /// <summary>Processor time of all that draws, as the clock's shows what else the machine does. Its mood changes slowly: both get the same of it.</summary>
    void InTurns(GameHost game, Action<bool> change)
    {
        _with.Clear();
        _without.Clear();
        for (var round = 0; round < Rounds; round++)
        {
            var times = round % 2 == 0 ? _without : _with;
            change(round % 2 == 1);
            for (var i = 0; i < FramesPerRound; i++)
            {
                var start = Environment.CpuUsage.TotalTime;
                game.Frame();
                // Waits until the driver has done all the drawing, so that its processor time
                // falls into this frame and not into a later one.
                GraphicsDevice.Current!.Gl.Finish();
                if (i >= FramesToSettle)
                    times.Add((Environment.CpuUsage.TotalTime - start).TotalMilliseconds);
            }
        }
        change(true);
    }

    /// <summary>Plain is a picture that is only made larger, with smooth edges.</summary>
    static void Show(bool effects)
    {
        var eye = Camera.Main!;
        var manager = eye.Get<PPManager>()!;
        manager.enabled = effects;
        if (effects)
        {
            eye.Get<Fog>()!.enabled = true;
            GameSceneManager.scene!.ActivePostEffect(SystemSetting.ImageQuality, isOn: true);
            return;
        }
        // The manager is off by now, but effects that it doesn't manage have switches of their
        // own. Those no longer alive are passed over.
        foreach (var effect in GameSceneManager.scene!.peComponentList)
            if (effect.Alive() is { } one && !one.IsManaged())
                one.enabled = false;
        eye.compose = Plain;
    }

    /// <summary>
    /// Kept between calls, and made anew once the old material is no longer alive.
    /// </summary>
    static Material Plain => field.Alive() ?? (field = new("Standard/Compose"));

    /// <summary>Low ones, as others on the machine only ever add to them.</summary>
    static double Middle(List<double> times)
    {
        // Takes the lower quarter, not the median: of 60 sorted times the one at index 15. Sorting
        // in place does no harm, as the order of the times isn't used elsewhere.
        times.Sort();
        return times[times.Count / 4];
    }
}
