using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Vela.Engine;

/// <summary>Has the player choose a file with the system's own dialog.</summary>
public static unsafe class FileDialog
{
    /// <summary>Takes the name of the kind of files, their endings as "png;jpg", and who hears the path. Tests put their own in its place.</summary>
    public static Action<string, string, Action<string?>> Chooser { get; set; } = Ask;

    static Action<string?>? _answer;

    /// <param name="answer">Gets the path on the main thread, or nothing when none was chosen.</param>
    public static void ChooseFile(string kind, string endings, Action<string?> answer) => Chooser(kind, endings, answer);

    static void Ask(string kind, string endings, Action<string?> answer)
    {
        if (!GameWindow.IsOpen || GameWindow.IsHidden)
        {
            answer(null);
            return;
        }
        _answer = answer;
        // The system reads them until it answers, and so they stay for the next dialog.
        _filter->name = Keep(kind);
        _filter->pattern = Keep(endings);
        SDL_ShowOpenFileDialog(&OnChosen, 0, GameWindow.Handle, _filter, 1, (byte*)null, false);
    }

    static readonly SDL_DialogFileFilter* _filter = (SDL_DialogFileFilter*)NativeMemory.AllocZeroed((nuint)sizeof(SDL_DialogFileFilter));
    static readonly Dictionary<string, nint> Kept = [];

    static byte* Keep(string text) => (byte*)(Kept.TryGetValue(text, out var kept) ? kept : Kept[text] = Marshal.StringToCoTaskMemUTF8(text));

    /// <summary>On any thread.</summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(System.Runtime.CompilerServices.CallConvCdecl)])]
    static void OnChosen(nint data, byte** files, int filter)
    {
        var path = files == null || *files == null ? null : Marshal.PtrToStringUTF8((nint)(*files));
        if (files == null)
            Log.Warning($"[Window] no file can be chosen: {SDL_GetError()}");
        Chosen.Enqueue(path);
    }

    static readonly System.Collections.Concurrent.ConcurrentQueue<string?> Chosen = [];

    static FileDialog() => Loop.On(FramePhase.Input, static () =>
    {
        while (Chosen.TryDequeue(out var path))
            _answer?.Invoke(path); // of two dialogs, the player may close one and choose in the other
    });
}
