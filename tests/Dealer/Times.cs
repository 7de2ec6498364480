using System.Collections.Concurrent;
using System.Globalization;

namespace Vela.Dealer;

/// <summary>How many seconds each group took the last time. Of the longest ones a new machine knows it from longest.txt, the head of such a file.</summary>
sealed class Times(string file)
{
    readonly ConcurrentDictionary<string, double> _seconds = new(Read(file).UnionBy(Read(Path.Combine(AppContext.BaseDirectory, "longest.txt")), static time => time.Key));

    public double? Of(string group) => _seconds.TryGetValue(group, out var seconds) ? seconds : null;

    public void Note(string group, double seconds) => _seconds[group] = seconds;

    static IEnumerable<KeyValuePair<string, double>> Read(string file) => !File.Exists(file) ? [] : File.ReadLines(file).Select(static line => line.Split('\t'))
        .Select(static words => KeyValuePair.Create(words[1], double.Parse(words[0], CultureInfo.InvariantCulture)));

    public void Write()
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllLines(file, _seconds.OrderByDescending(static time => time.Value).Select(static time => string.Create(CultureInfo.InvariantCulture, $"{time.Value:0.00}\t{time.Key}")));
    }
}
