using Vela.Engine;

namespace Vela.Content.Kinds;

sealed partial class ModelMesh // the same figure for those who are far away
{
    /// <summary>How far its surface may lie beside the true one, in metres: two thirds of a pixel where the first of them is drawn. Each next one is for twice that distance.</summary>
    static readonly float[] Tolerances = [.006f, .012f, .024f, .048f];
    const int FewestSides = 4;
    /// <summary>Bodies smaller than a square with a side of so many tolerances are left out: little more than a pixel.</summary>
    const float Speck = 1.7f;

    /// <summary>0 for the figure as it is.</summary>
    float _tolerance;
    /// <summary>The same in the measure of the body that is being made.</summary>
    float _trifle;

    /// <summary>How many sides a round body of this size needs, of those that it has.</summary>
    /// <param name="turn">Half the angle that they share.</param>
    int Fewest(int sides, float radius, float turn)
    {
        if (_trifle == 0)
            return sides;
        var fewest = Math.Min(sides, FewestSides);
        while (fewest < sides && radius * (1 - MathF.Cos(turn / fewest)) / 2 > _trifle) // it lies half inside and half outside
            fewest++;
        return fewest;
    }

    void AddFar(Mesh mesh, int? palette)
    {
        foreach (var tolerance in Tolerances)
        {
            var coarse = new ModelMesh { _tolerance = tolerance };
            coarse.BindPoses.AddRange(BindPoses);
            foreach (var (body, area) in _bodies.Zip(_areas))
                if (area > Speck * Speck * tolerance * tolerance)
                    coarse.Add(body);
            if (coarse.Count == 0)
                return; // all of it is small, and stays as it is
            var far = coarse.ToMesh(palette);
            far = CoarseSkin.Of(far, tolerance) ?? far;
            far.bounds = mesh.bounds;
            mesh.Far = far;
            mesh = far;
        }
    }
}
