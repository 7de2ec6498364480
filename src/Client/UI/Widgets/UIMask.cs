namespace Vela.Client;

/// <summary>A mask that cuts effects too, which are drawn after all that lies on its canvas.</summary>
public class UIMask : Mask
{
    [Authored] public bool maskForEffect { get; set { field = value; Apply(); } } = true;

    /// <summary>Ends the mask once the effects are drawn. An effect below the mask makes one where the layout has none.</summary>
    [Authored] public UIUnmask? m_unmask { get; set { field = value; Apply(); } }

    /// <summary>Without an end it would cut whatever is drawn later.</summary>
    void Apply()
    {
        keepForEffects = maskForEffect && m_unmask != null;
        if (IsActive && m_unmask.Alive() is { } end && DrawerOf(transform) is { } canvas)
            end.SetOrder(canvas.sortingOrder + UIUnmask.Above);
    }

    /// <summary>The canvas above whose order counts.</summary>
    internal static Canvas? DrawerOf(Transform from)
    {
        var canvas = Canvas.Of(from.parent);
        while (canvas is { overrideSorting: false } && Canvas.Of(canvas.transform.parent) is { } above)
            canvas = above;
        return canvas;
    }

    /// <summary>An effect below wants to be cut.</summary>
    internal void CutEffects()
    {
        if (maskForEffect && m_unmask == null)
        {
            var o = new SceneObject("Unmask", ui: true) { layer = sceneObject.layer };
            o.transform.SetParent(transform, keepWorld: false);
            o.rect!.Stretch();
            o.Add<LayoutElement>().ignoreLayout = true;
            o.Add<Image>().isHitTarget = false;
            m_unmask = o.Add<UIUnmask>();
        }
        Apply();
    }

    protected override void Enabled()
    {
        base.Enabled();
        m_unmask.Alive()?.sceneObject.SetActive(true);
        Apply();
        TellEffects();
    }

    /// <summary>Effects below are cut by as many masks as there are now.</summary>
    void TellEffects()
    {
        var effects = new List<UIDepth>();
        sceneObject.GetAll(effects, children: true);
        foreach (var effect in effects)
            effect.RecalculateMasking();
    }

    protected override void Disabled()
    {
        base.Disabled();
        m_unmask.Alive()?.sceneObject.SetActive(false);
        TellEffects();
    }
}

/// <summary>Clears the shape that a <see cref="UIMask"/> leaves for effects, after these are drawn.</summary>
public class UIUnmask : MaskEnd
{
    /// <summary>Effects have the order between the mask's canvas and this.</summary>
    public const int Above = 2;

    /// <summary>Where it stands among the canvases.</summary>
    public void SetOrder(int sortingOrder)
    {
        var own = sceneObject.GetOrAdd<Canvas>();
        own.overrideSorting = true;
        own.sortingOrder = sortingOrder;
    }
}
