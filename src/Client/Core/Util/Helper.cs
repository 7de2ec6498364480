/*
 * Describes the current thread's call stack as text, for diagnostics.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Vela.Client.Core;

public static class Helper
{
    /// <summary>Who called the caller, a line each: "file[class](line)".</summary>
    /// <param name="nMaxDeep">Counts this function too.</param>
    [MethodImpl(MethodImplOptions.NoInlining)]
    public static string GetCallStack(int nMaxDeep)
    {
        var frames = new StackTrace(fNeedFileInfo: true).GetFrames();
        var text = new StringBuilder();
        // Frame 0 is this function, which NoInlining keeps on the stack, so nMaxDeep 3 gives at
        // most two lines and 1 an empty text.
        for (var i = 1; i < Math.Min(nMaxDeep, frames.Length); i++)
            text.Append($"{frames[i].GetFileName()}[{frames[i].GetMethod()?.DeclaringType}]({frames[i].GetFileLineNumber()})\r\n");
        return text.ToString();
    }
}
