namespace Vela.Client;

public sealed partial class DetailPatchRender // tufts bend away from whoever walks through them, and rise again
{
    const float TooFarAbove = 5, CellSize = 2;
    const int CellsPerSide = 17; // over a tile, with those that stand on its rim

    /// <summary>One for each tuft.</summary>
    DetailSub[] subs = [];
    /// <summary>Those that move.</summary>
    readonly List<int> _moving = [];
    /// <summary>All tufts in the order of their cells, and where those of each cell begin: so only what is near is looked at.</summary>
    int[] _byCell = [];
    int[] _cellStarts = [];
    Vector3 _low;
    bool supportTurbence;

    public void InitTurbulence()
    {
        var feet = mesh.Alive() is { } own ? own.Positions.Items : [];
        supportTurbence = feet.Length > 0 && feet.Length % QuadCorners == 0;
        if (!supportTurbence)
            return;
        var count = feet.Length / QuadCorners;
        if (subs.Length < count)
            (subs, _byCell) = (new DetailSub[count], new int[count]);
        _low = feet[0];
        foreach (var foot in feet)
            _low = Vector3.Min(_low, foot);
        if (_cellStarts.Length == 0)
            _cellStarts = new int[CellsPerSide * CellsPerSide + 1];
        Array.Clear(_cellStarts);
        var tangents = mesh!.Tangents.Items;
        for (var i = 0; i < count; i++)
        {
            var top = tangents[i * QuadCorners + 1];
            subs[i] = new() { waveSpeedInit = top.W, waveScaleInit = top.Z, scale = DetailSub.scaleInit };
            _cellStarts[CellOf(feet[i * QuadCorners]) + 1]++;
        }
        for (var i = 1; i < _cellStarts.Length; i++)
            _cellStarts[i] += _cellStarts[i - 1];
        for (var i = count - 1; i >= 0; i--) // each moves the start of its cell on; afterwards all stand where the next cell began
            _byCell[_cellStarts[CellOf(feet[i * QuadCorners])]++] = i;
        Array.Copy(_cellStarts, 0, _cellStarts, 1, _cellStarts.Length - 1);
        _cellStarts[0] = 0;
    }

    static int Cell(float at) => Math.Clamp((int)(at / CellSize), 0, CellsPerSide - 1);
    int CellOf(Vector3 foot) => Cell(foot.X - _low.X) + Cell(foot.Z - _low.Z) * CellsPerSide;

    /// <summary>Somebody moves there.</summary>
    /// <param name="position">In the world.</param>
    public void AddTurbulence(Vector3 position, float radius, float scale)
    {
        if (!supportTurbence || mesh.Alive() is not { } own)
            return;
        var feet = own.Positions.Items;
        var place = position - ins!.transform.position;
        var middle = place - _low;
        if (middle.X < -radius || middle.Z < -radius)
            return;
        for (var row = Cell(middle.Z - radius); row <= Cell(middle.Z + radius); row++)
        {
            var (from, to) = (Cell(middle.X - radius) + row * CellsPerSide, Cell(middle.X + radius) + row * CellsPerSide);
            for (var i = _cellStarts[from]; i < _cellStarts[to + 1]; i++)
                Touch(_byCell[i], place, feet[_byCell[i] * QuadCorners], radius, scale);
        }
    }

    void Touch(int tuft, Vector3 place, Vector3 foot, float radius, float scale)
    {
        var away = new Vector2(foot.X - place.X, foot.Z - place.Z);
        var distance = away.Length();
        if (place.Y - foot.Y > TooFarAbove || distance > radius)
            return;
        ref var sub = ref subs[tuft];
        var wasMoving = sub.isTurbulence;
        if (sub.AddTurbulence(float.Lerp(1, scale, 1 - distance / radius), MathF.Atan2(away.Y, away.X)) && !wasMoving)
            _moving.Add(tuft);
    }

    public void OnUpdate(float deltaTime)
    {
        if (_moving.Count == 0 || mesh.Alive() is not { } own)
            return;
        Span<Vector4> tangents = default;
        for (var i = _moving.Count - 1; i >= 0; i--)
        {
            ref var sub = ref subs[_moving[i]];
            if (sub.UpdateTurbulence(deltaTime))
            {
                if (tangents.IsEmpty)
                    tangents = own.Tangents.Write(own.Tangents.Count); // and the card gets them anew
                var top = _moving[i] * QuadCorners + 1;
                foreach (ref var tangent in tangents.Slice(top, 2))
                    (tangent.Z, tangent.W) = sub.Tangent;
            }
            if (sub.isTurbulence)
                continue;
            _moving[i] = _moving[^1];
            _moving.RemoveAt(_moving.Count - 1);
        }
    }

    public void ClearTurbulence()
    {
        supportTurbence = false;
        _moving.Clear();
    }

    /// <summary>How a tuft bends: quickly down, a moment there, slowly up again.</summary>
    public struct DetailSub
    {
        public const float scaleInit = 1;
        const float speed1 = 3, speed2 = .6f, Held = .5f, Longest = 2.5f;
        const int Growing = 0, Holding = 1, Releasing = 2, Ways = 64;

        /// <summary>As the mesh has them while it rests.</summary>
        public float waveSpeedInit, waveScaleInit;
        public float startScale, targetScale, scale, timer;
        public bool isTurbulence;
        public int status;
        int _way;

        /// <summary>What its upper corners tell the shader: how much it bends, and besides its wave, in whole 256th, which way.</summary>
        internal readonly (float Scale, float Wave) Tangent =>
            isTurbulence ? (waveScaleInit + scale, waveSpeedInit + 256 * (_way + 1)) : (waveScaleInit, waveSpeedInit);

        /// <param name="s">How much: less than now changes nothing.</param>
        /// <param name="angle">Away from whoever comes, in radians from the x axis.</param>
        public bool AddTurbulence(float s, float angle)
        {
            if (!isTurbulence)
            {
                if (s == scale)
                    return false;
                (startScale, targetScale, timer, status, isTurbulence) = (scaleInit, s, 0, Growing, true);
                Turn(angle);
            }
            else if (status != Growing && s >= scale)
                (startScale, targetScale, timer, status) = (scale, s, 0, Growing);
            else if (status == Growing && s >= targetScale)
                (targetScale, startScale, timer) = (s, scale, 0);
            return true;
        }

        void Turn(float angle) => _way = (int)MathF.Round((angle / MathF.Tau + 1) * Ways) % Ways;

        /// <summary>True when it has moved.</summary>
        public bool UpdateTurbulence(float deltaTime)
        {
            switch (status)
            {
                case Growing:
                    timer += speed1 * deltaTime;
                    scale = float.Lerp(startScale, targetScale, Math.Min(timer, 1));
                    if (scale >= targetScale || timer >= Longest)
                        (timer, status) = (0, Holding);
                    return true;
                case Holding:
                    timer += deltaTime;
                    if (timer >= Held)
                        (startScale, targetScale, timer, status) = (targetScale, scaleInit, 0, Releasing);
                    return false;
                default:
                    timer += speed2 * deltaTime;
                    scale = float.Lerp(startScale, targetScale, Math.Min(timer, 1));
                    isTurbulence = scale > targetScale && timer < Longest;
                    if (!isTurbulence)
                        scale = scaleInit;
                    return true;
            }
        }
    }
}
