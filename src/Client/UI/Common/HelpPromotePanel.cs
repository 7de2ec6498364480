namespace Vela.Client;

/// <summary>Shows one text of help, by its key.</summary>
public class HelpPromotePanel : PanelLogic
{
    Text desc = null!;

    public override void OnInit()
    {
        base.OnInit();
        desc = sceneObject.FindRecursively("content")!.Get<Text>()!;
        BindButton(sceneObject.FindRecursively("CloseBtn")!.Get<Button>(), HideSelf);
        BindButton(sceneObject.FindRecursively("Button")!.Get<Button>(), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is [string key, ..])
            desc.text = Local(key);
    }
}

/// <summary>An empty panel, for layouts that need no code.</summary>
public class HelperPanel : PanelLogic;
