/*
 * Holds preferences in memory and brings them to disk as a JSON object. Set raises a version
 * number, and SaveSoon and Save compare it with the version last written to see whether there is
 * work. SaveSoon hands the write to a worker, while Save can also be called directly and then
 * writes at once. Two locks keep this apart: _writing lets one write run at a time, and _values
 * guards the dictionary only while it is used or turned into text, so Get and Set don't wait for
 * the disk.
 */
using System.Globalization;
using System.Text;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Vela.Engine;

/// <summary>Values by name in a JSON file, of which one copy is always whole: see <see cref="SafeFile"/>.</summary>
sealed class PreferenceFile
{
    const float SecondsBetweenWrites = 1;

    readonly Lock _writing = new();
    readonly SortedDictionary<string, object> _values = new(StringComparer.Ordinal);
    /// <summary>
    /// Equal when the disk has everything. If version 5 is being written while a Set makes it 6,
    /// _written becomes 5 and the next save still has work.
    /// </summary>
    int _version, _written;
    double _nextWrite;
    bool _failed;

    public readonly string Path;

    public PreferenceFile(string path)
    {
        Path = path;
        // The copy is tried when the file is missing or damaged; if neither can be read, the
        // values start empty.
        if (!Read(path) && Read(path + SafeFile.Copy))
            Log.Warning($"Preferences are those of the last but one change, from {path + SafeFile.Copy}.");
    }

    public object? Get(string key)
    {
        lock (_values)
            return _values.GetValueOrDefault(key);
    }

    public void Set(string key, object? value)
    {
        lock (_values)
        {
            // Compares kind as well as value: int 1 and float 1 differ, so changing between them
            // is a change. Deleting a missing key compares null with null and stops here.
            if (Equals(_values.GetValueOrDefault(key), value))
                return;
            if (value is null)
                _values.Remove(key);
            else
                _values[key] = value;
            _version++;
        }
    }

    bool Read(string path)
    {
        try
        {
            if (!File.Exists(path))
                return false;
            using var json = JsonDocument.Parse(File.ReadAllBytes(path));
            // A number that parses as a whole int becomes an int, others a float: 2 is an int, 2.0
            // a float. Kinds such as true or null make GetSingle throw, and the whole file counts
            // as damaged.
            foreach (var entry in json.RootElement.EnumerateObject())
                _values[entry.Name] = entry.Value.ValueKind == JsonValueKind.String ? entry.Value.GetString()!
                    : int.TryParse(entry.Value.GetRawText(), CultureInfo.InvariantCulture, out var whole) ? (object)whole
                    : entry.Value.GetSingle();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or JsonException or InvalidOperationException or FormatException)
        {
            // Drops entries read before the fault, so they don't mix with those of the copy.
            _values.Clear();
            Log.Error($"Preferences can't be read from {path}, which is kept as {path + SafeFile.Broken}: {e.Message}");
            // Were the damaged file left in place, the next write would move it over the good
            // copy.
            SafeFile.PutAside(path);
            return false;
        }
    }

    /// <summary>Has a worker write what changed, unless it was written just now.</summary>
    public void SaveSoon()
    {
        if (_version == Volatile.Read(ref _written) || Clock.RealTime < _nextWrite)
            return;
        // After a failed write the next try waits 30 seconds instead of 1.
        _nextWrite = Clock.RealTime + (_failed ? 30 : SecondsBetweenWrites);
        Jobs.Run(() => Save());
    }

    public bool Save()
    {
        lock (_writing)
        {
            int version;
            byte[] text;
            lock (_values)
            {
                if (_version == _written)
                    return true;
                version = _version;
                // Version and text are taken under one lock, so they belong together.
                text = Write();
            }
            try
            {
                SafeFile.Write(Path, text);
                // Only after the write succeeded; a failure leaves the versions unequal, so a
                // later save tries again.
                Volatile.Write(ref _written, version);
                _failed = false;
                return true;
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                // Logs the first failure of a row only.
                if (!_failed)
                    Log.Error($"Preferences can't be written to {Path}; they are kept until it works again: {e.Message}");
                _failed = true;
                return false;
            }
        }
    }

    byte[] Write()
    {
        var text = new StringBuilder("{");
        foreach (var (key, value) in _values)
            text.Append(text.Length > 1 ? ",\n" : "\n").Append(Quoted(key)).Append(": ").Append(value switch
            {
                string s => Quoted(s),
                float f => Number(f),
                _ => value.ToString(),
            });
        // Numbers go out in invariant culture, so 2f becomes "2.0"; NaN and infinities, which JSON
        // can't hold, become 0.
        return Encoding.UTF8.GetBytes(text.Append("\n}\n").ToString());

        // A whole float keeps a point, so that it is read as one again.
        static string Number(float f) =>
            (float.IsFinite(f) ? f : 0).ToString(CultureInfo.InvariantCulture) is var text && text.AsSpan().ContainsAny('.', 'E') ? text : text + ".0";

        static string Quoted(string s) => $"\"{JavaScriptEncoder.UnsafeRelaxedJsonEscaping.Encode(s)}\"";
    }
}
