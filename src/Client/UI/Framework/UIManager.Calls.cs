namespace Vela.Client;

public partial class UIManager // what waits for a panel to open
{
    public delegate void OnCallView(PanelLogic panel, Args? args);

    readonly record struct CallViewStruct(string m_funcName, OnCallView? m_callBack, Args? m_args);

    static readonly Dictionary<string, List<CallViewStruct>> mViewCalls = [];

    static (string Name, Args? Args)? snapshotPanel;

    /// <summary>
    /// Calls a panel now if it shows, else once it opens: an operation by its name with the first argument, then the callback
    /// with all. A callback that waits already doesn't wait twice.
    /// </summary>
    public static void CallPanelFunc(string panelName, string? funcName, OnCallView? callback, Args? args)
    {
        var call = new CallViewStruct(funcName ?? "", callback, args);
        if (GetPanelScript(panelName) is { isShowing: true } panel)
        {
            Call(panel, call);
            return;
        }
        if (!mViewCalls.TryGetValue(panelName, out var calls))
            mViewCalls[panelName] = calls = [];
        if (callback is null || !calls.Exists(c => c.m_callBack == callback))
            calls.Add(call);
    }

    public static void CallPanelFunc<T>(string? funcName, OnCallView? callback, Args? args) where T : PanelLogic => CallPanelFunc(typeof(T).Name, funcName, callback, args);
    public static void CallPanelFunc<T>(OnCallView? callback, Args? args) where T : PanelLogic => CallPanelFunc(typeof(T).Name, null, callback, args);

    /// <summary>Calls a panel that shows, or once it does if it is on its way. Any other has nothing to do with it.</summary>
    public static void Tell<T>(Action<T> what) where T : PanelLogic
    {
        if (GetPanelScript<T>() is { isShowing: true } panel)
            what(panel);
        else if (loadingPanels.GetValueOrDefault(typeof(T).Name) is { } load)
            load.Arrived += () => Tell(what);
    }

    /// <summary>A panel opened: what waited for it is called.</summary>
    public static void OnViewCalls(PanelLogic panel)
    {
        if (!mViewCalls.Remove(panel.panelName, out var calls))
            return;
        foreach (var call in calls)
            try
            {
                Call(panel, call);
            }
            catch (Exception e)
            {
                LogHelper.Exception(e);
            }
    }

    static void Call(PanelLogic panel, CallViewStruct call)
    {
        if (call.m_funcName.Length > 0 && !panel.sceneObject.Call(call.m_funcName, call.m_args is [var first, ..] ? first : null))
            LogHelper.Error($"[UI] {panel.panelName} has no operation {call.m_funcName}");
        call.m_callBack?.Invoke(panel, call.m_args);
    }

    /// <summary>Remembers a panel that an instance interrupts. Instances themselves can only <paramref name="force"/> that.</summary>
    public static void ResetSnapShotPanel(string panelName, Args? args, bool force)
    {
        if (panelName.Length > 0 && (force || IsInWorld))
            snapshotPanel = (panelName, args);
    }

    /// <summary>Opens the remembered panel when the role has come back from an instance.</summary>
    public static void ShowSnapshotPanel()
    {
        if (snapshotPanel is not { } panel || !IsInWorld || GameSceneManager.lastSceneId <= LastOfWorld)
            return;
        CreatePanel(panel.Name, true, false, panel.Args);
        snapshotPanel = null;
    }

    const int LastOfWorld = 500;

    static bool IsInWorld => GameSceneManager.sceneID is > 0 and < LastOfWorld;
}
