using System.Diagnostics;
using Microsoft.Data.Sqlite;
using static SQLitePCL.raw;

namespace Vela.Server;

/// <summary>
/// All that lasts, as texts by kind and id, in one file. What is put between two calls of <see cref="Commit"/> is stored together or not at all, by a thread of its
/// own: nobody waits for the disk. What finds no room there is kept here, and tried again with the next.
/// </summary>
public sealed class Store : IDisposable
{
    const string FileName = "world.db", Copy = ".before", Broken = ".broken";
    const int Version = 1;
    const double SecondsBetweenCopies = 60;

    readonly string? _file;
    readonly Lock _reading = new();
    readonly object _lock = new(); // of all below
    readonly Thread? _writer;
    Batch _open = new(), _sealed = new(), _written = new();
    bool _isOver;

    SqliteConnection? _reader, _target;
    double _nextCopy;
    bool _isNewerThanCopy;

    /// <param name="folder">Without one, all lasts as long as this object: servers may share it one after the other.</param>
    public Store(string? folder = null)
    {
        if (folder is null)
            return;
        _file = Path.Combine(folder, FileName);
        try
        {
            Directory.CreateDirectory(folder);
            Mend(_file);
            _target = Open(_file);
        }
        catch (Exception e) when (IsTrouble(e))
        {
            Fail(e);
        }
        _writer = new Thread(Write) { Name = "Store", IsBackground = true };
        _writer.Start();
    }

    /// <summary>What is here outlasts the program.</summary>
    public bool IsLasting => _file is not null;

    /// <summary>Nothing can be stored just now; the log says why.</summary>
    public bool IsFailing { get; private set; }

    /// <summary>The file was damaged, and the world is as it was then, or begins anew: then that is no time at all.</summary>
    public DateTime? BackFrom { get; private set; }

    /// <summary>Any thread may put something.</summary>
    /// <param name="value">Nothing takes away what is there.</param>
    public void Put(string kind, string id, byte[]? value)
    {
        lock (_lock)
            _open.Of(kind)[id] = value;
    }

    /// <summary>Stores something soon that belongs to nothing else, without waiting for the next commit. It must always be put so.</summary>
    /// <inheritdoc cref="Put"/>
    public void PutAlone(string kind, string id, byte[]? value)
    {
        lock (_lock)
        {
            _sealed.Of(kind)[id] = value;
            Monitor.PulseAll(_lock);
        }
    }

    public byte[]? Read(string kind, string id)
    {
        lock (_lock)
            foreach (var batch in (ReadOnlySpan<Batch>)[_open, _sealed, _written])
                if (batch.Kinds.TryGetValue(kind, out var rows) && rows.TryGetValue(id, out var value)) // without making any: one batch is being written
                    return value;
        return Query(kind, "WHERE id = $id", id) is [var (_, stored), ..] ? stored : null;
    }

    /// <summary>All of a kind, those that were there first before others.</summary>
    public IEnumerable<(string Id, byte[] Value)> ReadAll(string kind)
    {
        var all = new OrderedDictionary<string, byte[]?>();
        lock (_lock) // what is being written stays known until the file has been read
        {
            foreach (var (id, value) in Query(kind, "ORDER BY rowid"))
                all[id] = value;
            foreach (var batch in (ReadOnlySpan<Batch>)[_written, _sealed, _open])
                if (batch.Kinds.TryGetValue(kind, out var rows))
                    foreach (var (id, value) in rows)
                        all[id] = value;
        }
        return all.Where(static row => row.Value is not null).Select(static row => (row.Key, row.Value!));
    }

    /// <summary>What was put so far belongs together, and is stored soon.</summary>
    public void Commit()
    {
        if (_file is null)
            return;
        lock (_lock)
        {
            _open.MoveTo(_sealed);
            Monitor.PulseAll(_lock);
        }
    }

    /// <summary>Waits until all that was committed is stored, or can't be.</summary>
    public void Flush()
    {
        lock (_lock)
            while (_writer is { IsAlive: true } && !(_sealed.IsEmpty && _written.IsEmpty) && !IsFailing)
                Monitor.Wait(_lock);
    }

    public void Dispose()
    {
        Commit();
        lock (_lock)
        {
            _isOver = true;
            Monitor.PulseAll(_lock);
        }
        _writer?.Join();
        _reader?.Dispose();
        _target?.Dispose();
        (_reader, _target) = (null, null);
    }

    // The thread that writes

    void Write()
    {
        for (var isLast = false; !isLast;)
        {
            lock (_lock)
            {
                while (_sealed.IsEmpty && !_isOver)
                    Monitor.Wait(_lock);
                (isLast, _written, _sealed) = (_isOver, _sealed, _written);
            }
            try
            {
                if (!_written.IsEmpty)
                    Write(_written);
                lock (_lock)
                {
                    IsFailing = false;
                    _written.Clear();
                    Monitor.PulseAll(_lock);
                }
                if (_isNewerThanCopy && (isLast || Seconds > _nextCopy))
                    KeepCopy();
            }
            catch (Exception e) when (IsTrouble(e))
            {
                lock (_lock)
                {
                    Fail(e);
                    _sealed.MoveTo(_written); // what came meanwhile is newer
                    (_sealed, _written) = (_written, _sealed);
                    Monitor.PulseAll(_lock);
                    if (!_isOver)
                        Monitor.Wait(_lock); // for the next commit
                }
            }
        }
    }

    static double Seconds => Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;

    void Write(Batch batch)
    {
        if (_target is null)
        {
            _target = Open(_file!);
            lock (_reading)
            {
                _reader?.Dispose(); // it may be one for a file that never changes
                _reader = null;
            }
        }
        using var transaction = _target.BeginTransaction();
        foreach (var (kind, rows) in batch.Kinds)
        {
            if (rows.Count == 0)
                continue;
            Run(_target, $"CREATE TABLE IF NOT EXISTS \"{kind}\" (id TEXT PRIMARY KEY, value TEXT NOT NULL)");
            using var put = _target.CreateCommand();
            put.CommandText = $"INSERT INTO \"{kind}\" VALUES ($id, CAST($value AS TEXT)) ON CONFLICT (id) DO UPDATE SET value = excluded.value";
            using var remove = _target.CreateCommand();
            remove.CommandText = $"DELETE FROM \"{kind}\" WHERE id = $id";
            foreach (var (id, value) in rows)
            {
                var command = value is null ? remove : put;
                command.Parameters.Clear();
                command.Parameters.AddWithValue("$id", id);
                if (value is not null)
                    command.Parameters.AddWithValue("$value", value);
                command.ExecuteNonQuery();
            }
        }
        transaction.Commit();
        _isNewerThanCopy = true;
    }

    /// <summary>A second file, in case the first one is damaged.</summary>
    void KeepCopy()
    {
        const int share = 50; // of the time at most
        var (next, began) = (_file + ".new", Seconds);
        try
        {
            File.Delete(next);
            Run(_target!, $"VACUUM INTO '{next.Replace("'", "''")}'");
            using (var file = File.OpenWrite(next))
                file.Flush(flushToDisk: true);
            File.Move(next, _file + Copy, overwrite: true);
            _isNewerThanCopy = false;
        }
        catch (Exception e) when (IsTrouble(e))
        {
            LogHelper.Warning($"[Server] no copy of the world can be kept: {e.Message}");
        }
        _nextCopy = Seconds + SecondsBetweenCopies + share * (Seconds - began);
    }

    void Fail(Exception e)
    {
        if (!IsFailing)
            LogHelper.Error($"[Server] nothing can be stored: {e.Message}");
        IsFailing = true;
    }

    // The file

    List<(string Id, byte[] Value)> Query(string kind, string which, string? id = null)
    {
        var found = new List<(string, byte[])>();
        if (!File.Exists(_file))
            return found;
        lock (_reading)
            try
            {
                _reader ??= OpenToRead(_file, isStill: _target is null);
                using var query = _reader.CreateCommand();
                query.CommandText = $"SELECT id, value FROM \"{kind}\" {which}";
                if (id is not null)
                    query.Parameters.AddWithValue("$id", id);
                using var rows = query.ExecuteReader();
                while (rows.Read())
                    found.Add((rows.GetString(0), rows.GetFieldValue<byte[]>(1)));
            }
            catch (SqliteException e) when (e.Message.Contains("no such table")) // by one code or another, when some other is just being made
            {
                // There is none of that kind yet.
            }
            catch (Exception e) when (IsTrouble(e))
            {
                LogHelper.Error($"[Server] {kind} {id} can't be read: {e.Message}");
            }
        return found;
    }

    static bool IsTrouble(Exception e) => e is SqliteException or IOException or UnauthorizedAccessException;

    static SqliteConnection Open(string file)
    {
        var connection = Connect(new() { DataSource = file, Pooling = false });
        Run(connection, $"PRAGMA user_version = {Version}"); // whoever has none was never used
        Run(connection, "PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL"); // reading goes on beside writing, and a crash costs the last moments at most
        return connection;
    }

    /// <summary>Where nothing can be written, the file can at least be read.</summary>
    /// <param name="isStill">Nobody writes in it. Whoever read one in this way that others write would see it as it was long ago.</param>
    static SqliteConnection OpenToRead(string file, bool isStill)
    {
        try
        {
            var connection = Connect(new() { DataSource = file, Pooling = false, Mode = SqliteOpenMode.ReadWrite });
            Ask(connection, "PRAGMA user_version");
            return connection;
        }
        catch (SqliteException e) when (isStill && e.SqliteErrorCode is (SQLITE_CANTOPEN or SQLITE_READONLY))
        {
            return Connect(new() { DataSource = $"{new Uri(file).AbsoluteUri}?immutable=1", Pooling = false, Mode = SqliteOpenMode.ReadOnly });
        }
    }

    static SqliteConnection Connect(SqliteConnectionStringBuilder how)
    {
        var connection = new SqliteConnection(how.ToString());
        try
        {
            connection.Open();
            return connection;
        }
        catch
        {
            connection.Dispose();
            throw;
        }
    }

    static void Run(SqliteConnection connection, string command)
    {
        using var one = connection.CreateCommand();
        one.CommandText = command;
        one.ExecuteNonQuery();
    }

    static object? Ask(SqliteConnection connection, string question)
    {
        using var one = connection.CreateCommand();
        one.CommandText = question;
        return one.ExecuteScalar();
    }

    /// <summary>Puts a damaged file aside, for whoever may mend it. The last good copy takes its place.</summary>
    void Mend(string file)
    {
        var isNew = new FileInfo(file) is not { Exists: true, Length: > 0 } && !File.Exists(file + Copy);
        if (isNew || IsWhole(file))
            return;
        foreach (var part in (string[])["", "-wal", "-shm"])
            if (File.Exists(file + part))
                File.Move(file + part, file + Broken + part, overwrite: true);
        BackFrom = default(DateTime);
        if (IsWhole(file + Copy))
        {
            File.Copy(file + Copy, file);
            BackFrom = File.GetLastWriteTime(file + Copy);
        }
        LogHelper.Error($"[Server] {file} is damaged, and kept as {file + Broken}. {(BackFrom == default(DateTime) ? "The world begins anew." : $"The world is as it was at {BackFrom:g}.")}");
    }

    static bool IsWhole(string file)
    {
        if (!File.Exists(file))
            return false;
        try
        {
            using var connection = OpenToRead(file, isStill: true);
            return Ask(connection, "PRAGMA user_version") is > 0L && Ask(connection, "PRAGMA quick_check(1)") is "ok";
        }
        catch (SqliteException e) when (e.SqliteErrorCode is SQLITE_CORRUPT or SQLITE_NOTADB)
        {
            return false;
        }
    }

    /// <summary>Rows by kind and id, some of which are to go.</summary>
    sealed class Batch
    {
        public Dictionary<string, Dictionary<string, byte[]?>> Kinds { get; } = [];

        public bool IsEmpty => Kinds.Values.All(static rows => rows.Count == 0);

        public Dictionary<string, byte[]?> Of(string kind)
        {
            if (!Kinds.TryGetValue(kind, out var rows))
                Kinds[kind] = rows = [];
            return rows;
        }

        /// <summary>What the other one has of the same is older.</summary>
        public void MoveTo(Batch other)
        {
            foreach (var (kind, rows) in Kinds)
                foreach (var (id, value) in rows)
                    other.Of(kind)[id] = value;
            Clear();
        }

        public void Clear()
        {
            foreach (var rows in Kinds.Values)
                rows.Clear();
        }
    }
}
