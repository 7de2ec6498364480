/*
 * Checks the undo recorder and the terrain brush by plain numbers, without a scene. Change records
 * the old value of a named number, writes the new one and pushes, which closes the step; Undo,
 * Redo and Clear are then judged by what the shared dictionary holds. The brush tests call its
 * arithmetic directly.
 */
namespace Vela.Client.Tests.World;

public class EditingTests
{
    /// <summary>Two things that steps change, each by its name.</summary>
    readonly Dictionary<string, int> _things = [];

    /// <summary>
    /// Copies made by ShotCurrent share the dictionary, so restoring one writes to the same
    /// numbers. A negative value stands for a step that fails: Restore throws before it writes.
    /// </summary>
    sealed record Kept(Dictionary<string, int> Things, string tag, int Value) : Recordable
    {
        public void Restore() => Things[tag] = Value >= 0 ? Value : throw new InvalidOperationException("broken");
        public Recordable ShotCurrent() => this with { Value = Things[tag] };
    }

    void Change(EditRecorder recorder, string thing, int value)
    {
        recorder.snapshot.Record(new Kept(_things, thing, _things.GetValueOrDefault(thing)));
        _things[thing] = value;
        recorder.Push();
    }

    [Test]
    public void EachStepIsUndoneAndDoneAgainWhateverItChanged()
    {
        var recorder = new EditRecorder(10);
        Change(recorder, "hill", 1);
        Change(recorder, "path", 2);
        var seen = new List<(int, int)>();
        foreach (Action step in (Action[])[recorder.Undo, recorder.Undo, recorder.Undo, recorder.Redo, recorder.Redo, recorder.Redo])
        {
            step();
            seen.Add((_things["hill"], _things["path"]));
        }
        // From (1, 2) two undos lead through (1, 0) to (0, 0); the third undo and the third redo
        // find nothing left and change nothing.
        Assert.That(seen, Is.EqualTo(new[] { (1, 0), (0, 0), (0, 0), (1, 0), (1, 2), (1, 2) }));
        recorder.Undo();
        Change(recorder, "hill", 5);
        // The path step was undone before the new change, so only hill 1 and hill 5 count.
        Assert.That((recorder.canRedo, recorder.count), Is.EqualTo((false, 2)), "what was undone is forgotten");
        recorder.Undo();
        recorder.Clear();
        recorder.Redo();
        Assert.That((_things["hill"], recorder.canUndo), Is.EqualTo((1, false)), "also after all was cleared");
    }

    [Test]
    public void OnlyTheLastStepsAreKeptAndOneThatFailsHoldsUpNothing()
    {
        var recorder = new EditRecorder(2);
        recorder.Push(); // nothing was changed
        for (var i = 1; i <= 4; i++)
            Change(recorder, "hill", i);
        Assert.That(recorder.count, Is.EqualTo(2));
        // This record throws when it is restored; hill, in the same step, must still come back
        // from 9 to 4.
        recorder.snapshot.Record(new Kept(_things, "path", -1));
        recorder.snapshot.Record(new Kept(_things, "hill", 4));
        (_things["hill"], _things["path"]) = (9, 9);
        recorder.Push();
        recorder.Undo();
        Assert.That(_things["hill"], Is.EqualTo(4));
    }

    /// <summary>The brush's own rules; 24 is where the ground is.</summary>
    [TestCase(LODTerrainTool.PaintHeight, 2f, 26f)]
    [TestCase(LODTerrainTool.SetHeight, 2f, 25f, Description = "never past the target")]
    [TestCase(LODTerrainTool.IroningHeight, .5f, 24.5f)]
    [TestCase(LODTerrainTool.PaintTexture, 2f, 24f)]
    public void HeightsChangeAsTheToolSays(LODTerrainTool tool, float strength, float height) =>
        Assert.That(new Brush { tool = tool, targetHeight = 25 }.ApplyBrush(24, strength, 0, 0), Is.EqualTo(height));

    [Test]
    public void LayersMakeRoomForThePaintedOne()
    {
        // The painted layer keeps its .5 and the others share the remaining .5 by weight: .6 / .8
        // * .5 = .375 and .2 / .8 * .5 = .125.
        Assert.That(Brush.Normalize(1, new Vector4(.6f, .5f, .2f, 0), 4), Is.EqualTo((Color)new Vector4(.375f, .5f, .125f, 0)));
        // No other layer has weight to take the rest, so the painted one fills up to 1.
        Assert.That(Brush.Normalize(1, new Vector4(0, .5f, 0, 0), 4), Is.EqualTo((Color)new Vector4(0, 1, 0, 0)));
    }
}
