namespace Vela.Dealer;

/// <summary>What is still to be played. The longest groups of a program begin first, so that none is left alone at the end.</summary>
sealed class Groups
{
    /// <summary>With less than this for each process of a program, another one costs more than it saves.</summary>
    const double SecondsWorthAProcess = 3;

    sealed class Pile(string program)
    {
        public readonly string Program = program;
        public readonly List<(string Name, double Seconds)> Left = [];
        public int Processes;
        /// <summary>For each process that there is; without end when there is none.</summary>
        public double SecondsEach => Processes == 0 ? double.MaxValue : Left.Sum(static group => group.Seconds) / Processes;
    }

    readonly Dictionary<string, Pile> _piles = [];

    public void Add(string program, string name, double seconds)
    {
        lock (_piles)
        {
            if (!_piles.TryGetValue(program, out var pile))
                _piles[program] = pile = new(program);
            var at = pile.Left.FindIndex(other => other.Seconds < seconds);
            pile.Left.Insert(at < 0 ? pile.Left.Count : at, (name, seconds));
        }
    }

    /// <summary>The next one for a process of this program; nothing when all have begun.</summary>
    public string? Next(string program)
    {
        lock (_piles)
        {
            var pile = _piles[program];
            if (pile.Left is not [var first, ..])
            {
                pile.Processes--;
                return null;
            }
            pile.Left.RemoveAt(0);
            return first.Name;
        }
    }

    /// <summary>The program that needs another process most; nothing when none does.</summary>
    public string? Join()
    {
        lock (_piles)
        {
            var pile = _piles.Values.Where(static pile => pile.Left.Count > 0).MaxBy(static pile => pile.SecondsEach);
            if (pile is null || pile.SecondsEach < SecondsWorthAProcess)
                return null;
            pile.Processes++;
            return pile.Program;
        }
    }
}
