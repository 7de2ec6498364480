using System.Reflection;
using System.Text;

namespace Vela.Drive;

/// <summary>Marks a step that scenarios can name. The form is what a person writes: "wait panel NAME [SECONDS]".</summary>
[AttributeUsage(AttributeTargets.Method, AllowMultiple = true)]
sealed class StepAttribute(string form) : Attribute
{
    public string Form => form;
    /// <summary>It needs the server, so that of another player is played in this program, too.</summary>
    public bool AtServer { get; init; }
}

/// <summary>A written scenario: one step a line, "#" begins a remark. It holds only when every step held.</summary>
public sealed partial class Scenario(GameHost game, TextWriter output, string? shots)
{
    static readonly Dictionary<string, (MethodInfo Method, string Form, bool AtServer)> Steps = FindSteps();

    readonly GameHost game = game;
    /// <summary>Whose step is played now, when that isn't the player of this program.</summary>
    OtherPlayer? _other;

    static Dictionary<string, (MethodInfo, string, bool)> FindSteps()
    {
        var steps = new Dictionary<string, (MethodInfo, string, bool)>();
        foreach (var method in typeof(Scenario).GetMethods(BindingFlags.Instance | BindingFlags.NonPublic))
            foreach (var step in method.GetCustomAttributes<StepAttribute>())
                steps.Add(step.Form.Split(' ')[0], (method, step.Form, step.AtServer));
        return steps;
    }

    /// <summary>Plays the steps in order, prints each, and stops at the first that doesn't hold.</summary>
    public bool Play(IEnumerable<string> lines)
    {
        var number = 0;
        var all = lines.ToArray();
        if (all.Any(static line => line.TrimStart().StartsWith("longest")))
            game.NameSteps();
        foreach (var line in all)
        {
            number++;
            var words = Words(line);
            if (words.Count == 0)
                continue;
            output.WriteLine($"{Vela.Engine.Clock.RealTime,7:0.0}  {line.Trim()}");
            try
            {
                Play(words);
                if (_uncalled?.TakeFound() is [_, ..] found)
                    throw new StepFailed($"opened where it shouldn't:\n           {string.Join("\n           ", found)}");
            }
            catch (Exception e)
            {
                output.WriteLine($"         line {number} failed: {(e is StepFailed ? e.Message : $"{e}\n         all of it: {Vela.Client.LogAgent.LogFile}")}");
                foreach (var error in game.Errors.TakeLast(5))
                    output.WriteLine($"         log: {error}");
                foreach (var warning in game.Warnings.Where(static line => !Soak.Told.Any(line.Contains)).TakeLast(3))
                    output.WriteLine($"         warning: {warning}");
                if (shots is not null && GameWindow.IsOpen)
                {
                    CaptureScreen("failed.png");
                    ShowOthers();
                }
                return false;
            }
        }
        return true;
    }

    void ShowOthers()
    {
        foreach (var other in game.Others)
            try
            {
                other.Play(game, "shot", $"failed-{other.Name}.png");
            }
            catch (StepFailed)
            {
                // What has failed is told already.
            }
    }

    /// <summary>One line by itself.</summary>
    internal void Step(string line) => Play(Words(line));

    /// <summary>The name of another player before a step has him do it.</summary>
    internal void Play(List<string> words)
    {
        _other = game.Others.FirstOrDefault(other => other.Name == words[0]);
        if (_other is not null)
            words.RemoveAt(0);
        if (words.Count == 0)
            throw new StepFailed($"what shall {_other!.Name} do?");
        if (_other is not null && !(Steps.TryGetValue(words[0], out var his) && his.AtServer))
        {
            output.Write(_other.Play(game, [.. words]));
            return;
        }
        if (!Steps.TryGetValue(words[0], out var step))
            throw new StepFailed($"there is no step \"{words[0]}\", only:\n           {string.Join("\n           ", Steps.Values.Select(static step => step.Form).Order())}");
        var parameters = step.Method.GetParameters();
        var arguments = new object?[parameters.Length];
        for (var i = 0; i < parameters.Length; i++)
        {
            if (parameters[i].ParameterType == typeof(string[]))
                arguments[i] = words.Skip(i + 1).ToArray();
            else if (i + 1 < words.Count)
                arguments[i] = Parse(words[i + 1], parameters[i].ParameterType, step.Form);
            else
                arguments[i] = parameters[i].HasDefaultValue ? parameters[i].DefaultValue : throw new StepFailed($"it is written {step.Form}");
        }
        if (words.Count > parameters.Length + 1 && parameters.LastOrDefault()?.ParameterType != typeof(string[]))
            throw new StepFailed($"it is written {step.Form}");
        step.Method.Invoke(this, BindingFlags.DoNotWrapExceptions, null, arguments, null);
    }

    static object Parse(string word, Type type, string form)
    {
        try
        {
            return Convert.ChangeType(word, type);
        }
        catch (Exception e) when (e is FormatException or OverflowException)
        {
            throw new StepFailed($"\"{word}\" should be a number: {form}");
        }
    }

    /// <summary>Words parted by blanks; a text in double quotes is one, with its blanks.</summary>
    static List<string> Words(string line)
    {
        var words = new List<string>();
        var word = new StringBuilder();
        var (quoted, any) = (false, false);
        foreach (var c in line)
        {
            if (c == '#' && !quoted && word.Length == 0)
                break;
            if (c == '"')
                (quoted, any) = (!quoted, true);
            else if (c is ' ' or '\t' && !quoted)
                End();
            else
                word.Append(c);
        }
        End();
        return words;

        void End()
        {
            if (word.Length > 0 || any)
                words.Add(word.ToString());
            word.Clear();
            any = false;
        }
    }
}
