namespace Vela.Client;

/// <summary>Name and picture of the game on the login screen. Each channel may have its own.</summary>
public abstract class LoginSubView : SubPanelLogic
{
    UIRect _logos = null!;

    public override void OnInit()
    {
        base.OnInit();
        _logos = Child<UIRect>("logoParent");
    }

    /// <param name="args">The panel's canvas.</param>
    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is [Canvas canvas, ..])
            Match(canvas.sceneObject, canvas);
        ShowLogos(true);
    }

    public override void OnClose()
    {
        base.OnClose();
        ShowLogos(false);
    }

    void ShowLogos(bool shown)
    {
        for (var i = 0; i < _logos.childCount; i++)
            _logos.GetChild(i).sceneObject.SetActive(shown);
    }

    /// <summary>All parts below an object that have an order of their own go by that of a canvas.</summary>
    internal static void Match(SceneObject top, Canvas? canvas)
    {
        var depths = new List<UIDepth>();
        top.GetAll(depths, children: true, inactive: true);
        foreach (var depth in depths)
        {
            depth.MatchCanvas = canvas;
            depth.Reset();
        }
    }
}

public sealed class LoginView_1 : LoginSubView;
public sealed class LoginView_2 : LoginSubView;
public sealed class LoginView_3 : LoginSubView;
