using System.Diagnostics;
using System.Text.Json;
using Vela.Client.Core.Net;

namespace Vela.Drive;

/// <summary>
/// A real player beside the one of this program. The client's state is one for a program, so he has his own, which is stepped together
/// with this one: what either sends reaches the other with the next frame, and two runs are alike.
/// </summary>
sealed class OtherPlayer : IDisposable
{
    const int MillisecondsToEnd = 10_000;

    readonly Process _program;
    readonly BinaryWriter _to;
    readonly BinaryReader _from;
    readonly NearEnds _ends;
    readonly Action<bool, string> _log;
    Answer _last;

    public OtherPlayer(string name, HostSettings settings, string? shots, SocketNetwork network, Action<bool, string> log)
    {
        (Name, _ends, _log) = (name, new(network), log);
        _program = Process.Start(new ProcessStartInfo("dotnet", [Path.Combine(AppContext.BaseDirectory, "Vela.Drive.dll"), Beside.Option, JsonSerializer.Serialize(settings), shots ?? ""])
        {
            RedirectStandardInput = true, RedirectStandardOutput = true,
        })!;
        (_to, _from) = (new(new BufferedStream(_program.StandardInput.BaseStream)), new(new BufferedStream(_program.StandardOutput.BaseStream)));
        Hear();
    }

    /// <summary>Of his account.</summary>
    public string Name { get; }

    /// <summary>Plays a step of a scenario there, while all games go on, and answers what it has to say.</summary>
    public string Play(GameHost game, params string[] words)
    {
        Tell(words);
        for (Hear(); _last.IsBusy;)
            game.Frame();
        return _last.Problem.Length > 0 ? throw new StepFailed($"{Name}: {_last.Problem}") : _last.Output;
    }

    /// <summary>His frame runs beside the others.</summary>
    public void BeginFrame() => Tell([]);
    public void EndFrame() => Hear();

    void Tell(string[] words)
    {
        try
        {
            SocketNews.Write(_to, _ends.Untold);
            _to.Write(words.Length);
            foreach (var word in words)
                _to.Write(word);
            _to.Flush();
        }
        catch (IOException)
        {
            throw Ended();
        }
    }

    void Hear()
    {
        try
        {
            _last = Answer.Read(_from);
        }
        catch (IOException)
        {
            throw Ended();
        }
        foreach (var news in _last.News)
            _ends.Hear(news);
        foreach (var (isWarning, line) in _last.Log)
            _log(isWarning, line);
    }

    StepFailed Ended() => new($"{Name}'s game has ended by itself");

    public void Dispose()
    {
        _program.StandardInput.Close(); // he closes his game
        if (!_program.WaitForExit(MillisecondsToEnd))
            _program.Kill();
        _program.Dispose();
        _ends.Dispose();
    }
}

/// <summary>What the program of another player tells whenever it waits: for its next frame within a step, or for whatever comes.</summary>
readonly record struct Answer(SocketNews[] News, bool IsBusy, string Problem, string Output, (bool IsWarning, string Line)[] Log)
{
    public static Answer Read(BinaryReader from)
    {
        var (news, isBusy, problem, output) = (SocketNews.Read(from), from.ReadBoolean(), from.ReadString(), from.ReadString());
        var log = new (bool, string)[from.ReadInt32()];
        for (var i = 0; i < log.Length; i++)
            log[i] = (from.ReadBoolean(), from.ReadString());
        return new(news, isBusy, problem, output, log);
    }
}

/// <summary>The program of another player: does what <see cref="OtherPlayer"/> says, until that closes the line.</summary>
sealed class Beside
{
    public const string Option = "--beside";

    readonly BinaryWriter _to = new(new BufferedStream(Console.OpenStandardOutput()));
    readonly BinaryReader _from = new(new BufferedStream(Console.OpenStandardInput()));
    readonly StringWriter _output = new();
    GameHost _game = null!;
    int _errors, _warnings;

    public FarNetwork Network { get; } = new();

    public static int Run(string settings, string shots)
    {
        var beside = new Beside();
        Console.SetOut(Console.Error); // the game may write there
        using var game = beside._game = new GameHost(JsonSerializer.Deserialize<HostSettings>(settings)!, beside);
        beside.Play(new Scenario(game, beside._output, shots.Length > 0 ? shots : null));
        return 0;
    }

    void Play(Scenario scenario)
    {
        try
        {
            for (var problem = ""; ;)
            {
                Tell(isBusy: false, problem);
                problem = "";
                if (Hear() is not { Count: > 0 } step)
                    _game.Advance();
                else
                    try
                    {
                        scenario.Play(step);
                    }
                    catch (StepFailed e)
                    {
                        problem = e.Message;
                    }
            }
        }
        catch (IOException)
        {
            // The player closes the game.
        }
    }

    /// <summary>Within a step: the next frame begins when the others do theirs.</summary>
    public void WaitForFrame()
    {
        Tell(isBusy: true);
        Hear();
    }

    void Tell(bool isBusy, string problem = "")
    {
        SocketNews.Write(_to, Network.Untold);
        _to.Write(isBusy);
        _to.Write(problem);
        _to.Write(isBusy ? "" : _output.ToString());
        if (!isBusy)
            _output.GetStringBuilder().Clear();
        var (errors, warnings) = (_game.Errors.Skip(_errors).ToArray(), _game.Warnings.Skip(_warnings).ToArray());
        (_errors, _warnings) = (_errors + errors.Length, _warnings + warnings.Length);
        _to.Write(errors.Length + warnings.Length);
        foreach (var (isWarning, lines) in new[] { (false, errors), (true, warnings) })
            foreach (var line in lines)
            {
                _to.Write(isWarning);
                _to.Write(line);
            }
        _to.Flush();
    }

    List<string> Hear()
    {
        var news = SocketNews.Read(_from);
        var words = new List<string>();
        for (var left = _from.ReadInt32(); left > 0; left--)
            words.Add(_from.ReadString());
        foreach (var next in news)
            Network.Hear(next);
        return words;
    }
}
