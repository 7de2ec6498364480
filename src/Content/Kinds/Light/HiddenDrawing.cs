using System.Collections.Concurrent;
using Vela.Engine;

namespace Vela.Content.Kinds;

/// <summary>Lets the card draw for recipes, out of sight. They are made side by side, but a drawing device belongs to one thread.</summary>
static class HiddenDrawing
{
    static readonly Lazy<BlockingCollection<Action>> Work = new(Start);
    /// <summary>Why this computer can't draw, once that is known.</summary>
    static string? _problem;

    /// <summary>Waits for its turn, and for what it draws.</summary>
    public static T Do<T>(Func<T> draw)
    {
        var done = new TaskCompletionSource<T>();
        Work.Value.Add(() =>
        {
            try
            {
                if (!GameWindow.IsOpen && _problem is null && !GameWindow.Open("Content", 64, 64, hidden: true, out var problem))
                    _problem = problem;
                if (_problem is not null)
                    throw new ContentException("Scenes can't be made here", _problem);
                done.SetResult(draw());
            }
            catch (Exception e) // it belongs to the recipe that asked
            {
                done.SetException(e);
            }
        });
        return done.Task.GetAwaiter().GetResult();
    }

    static BlockingCollection<Action> Start()
    {
        var work = new BlockingCollection<Action>();
        new Thread(() =>
        {
            foreach (var next in work.GetConsumingEnumerable())
                next();
        }) { IsBackground = true, Name = "Drawing" }.Start();
        return work;
    }
}
