using Vela.Content.Kinds;
using Vela.Engine;

namespace Vela.Content.Tests;

public class FarFigureTests
{
    /// <summary>From afar a figure has fewer triangles, and the same outline: also where it is as thin as a feather.</summary>
    [TestCase("box", "size=0.12 0.5 0", "color=#B58A50 #C6BDB2")]
    [TestCase("ball", "radius=0.12", "rings=8", "sides=12")]
    [TestCase("loft", "rings=0.1 0.1 0 0 0.1 0.1 0.3 0 0.1 0.1 0.6 0", "sides=12")]
    public void KeepsItsOutline(string kind, params string[] values)
    {
        var figure = new ModelMesh();
        figure.BindPoses.Add(Matrix4x4.Identity);
        figure.Add(Shape(kind, values), Matrix4x4.Identity, bone: 0);
        // A round thing beside it, so that there is always something to save.
        figure.Add(Shape("ball", "radius=0.05", "rings=10", "sides=16", "at=0 0.3 0"), Matrix4x4.Identity, bone: 0);
        var near = Mesh.FromFile(figure.Write())!;
        Assert.That(near.Far, Is.Not.Null);
        var (a, b) = (BoxOf(near), BoxOf(near.Far!));
        using (Assert.EnterMultipleScope())
        {
            Assert.That(near.Far!.Triangles().Length, Is.LessThan(near.Triangles().Length * .8));
            Assert.That(Vector3.Distance(a.Min, b.Min), Is.LessThan(.03f));
            Assert.That(Vector3.Distance(a.Max, b.Max), Is.LessThan(.03f));
        }
    }

    /// <summary>From afar a button goes and the coat stays; what is all buttons is never gone.</summary>
    [TestCase("0.4 0.8 0.3", 12)]
    [TestCase("0.02 0.02 0.02", 24)]
    public void LosesWhatNobodySees(string coat, int triangles)
    {
        var figure = new ModelMesh();
        figure.BindPoses.Add(Matrix4x4.Identity);
        figure.Add(Shape("box", $"size={coat}"), Matrix4x4.Identity, bone: 0);
        figure.Add(Shape("box", "size=0.02 0.02 0.02", "at=0 0.3 0.16"), Matrix4x4.Identity, bone: 0);
        var farthest = Mesh.FromFile(figure.Write())!;
        while (farthest.Far is { } next)
            farthest = next;
        Assert.That(farthest.Triangles().Length / 3, Is.EqualTo(triangles));
    }

    static Element Shape(string kind, params string[] values)
    {
        var shape = new Element(kind, "");
        foreach (var value in values)
            shape.Attributes[value.Split("=")[0]] = (value.Split("=")[1], "");
        return shape;
    }

    static Bounds BoxOf(Mesh mesh)
    {
        var first = mesh.Positions.Items[(int)mesh.Triangles()[0]];
        var box = new Bounds(first, first);
        foreach (var corner in mesh.Triangles())
            box = box.With(mesh.Positions.Items[(int)corner]);
        return box;
    }
}
