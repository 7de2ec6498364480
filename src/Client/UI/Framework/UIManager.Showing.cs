namespace Vela.Client;

public partial class UIManager // how a panel's objects come into sight
{
    const float FadeSeconds = .5f;

    static readonly List<CanvasRaycaster> Raycasters = [];

    /// <summary>Into sight and reach. Hidden panels stay active and keep their state: no camera draws the layer they lie on.</summary>
    public static void ShowPanelIns(SceneObject panel, string panelName)
    {
        MoveLayer(panel.transform, GameLayer.Mask_OutUI, GameLayer.Layer_UI);
        LockGraphicRaycaster(panel, false);
        if (!IsPermanentPanel(panelName))
            PanelFadeIn(panel);
    }

    public static void HidePanelIns(SceneObject panel, string panelName)
    {
        if (UIEvents.selected?.transform.IsBelow(panel.transform) == true)
            UIEvents.Select(null); // what is typed now is for what comes in its place
        InitPanelIns(panel, panelName);
        if (!IsPermanentPanel(panelName))
            PanelFadeOut(panel);
    }

    /// <summary>A loaded panel starts out of sight.</summary>
    public static void InitPanelIns(SceneObject panel, string panelName)
    {
        MoveLayer(panel.transform, GameLayer.Mask_UI | GameLayer.Mask_UIEffect, GameLayer.Layer_OutUI);
        LockGraphicRaycaster(panel, true);
    }

    static void MoveLayer(Transform top, int from, int to)
    {
        if ((from >> top.sceneObject.layer & 1) != 0)
            top.sceneObject.layer = to;
        for (var i = 0; i < top.childCount; i++)
            MoveLayer(top.GetChild(i), from, to);
    }

    /// <summary>Whether pointers pass through all of an object.</summary>
    public static void LockGraphicRaycaster(SceneObject panel, bool real)
    {
        Raycasters.Clear();
        panel.GetAll(Raycasters, children: true, inactive: true);
        foreach (var raycaster in Raycasters)
            raycaster.enabled = !real;
        Raycasters.Clear();
    }

    public static void LockGraphicRaycaster<T>(bool real) where T : PanelLogic
    {
        if (GetPanelGameObject<T>() is { } panel)
            LockGraphicRaycaster(panel, real);
    }

    public static void PanelFadeIn(SceneObject panel) => Fade(panel, 0, 1);
    public static void PanelFadeOut(SceneObject panel) => Fade(panel, 1, 0);

    static void Fade(SceneObject panel, float from, float to)
    {
        var group = panel.GetOrAdd<CanvasGroup>();
        Tween.KillAll(group);
        group.alpha = from;
        Tween.To(group, static g => g.alpha, static (g, alpha) => g.alpha = alpha, to, FadeSeconds).InRealTime();
    }

    /// <summary>Hidden panels that stay loaded.</summary>
    public static void PushHideNoDestroyPanel(PanelLogic panel)
    {
        if (!hideNoDestroyQue.Contains(panel))
            hideNoDestroyQue.Add(panel);
    }

    public static void PullHideNoDestroyPanel(PanelLogic panel) => hideNoDestroyQue.Remove(panel);
}
