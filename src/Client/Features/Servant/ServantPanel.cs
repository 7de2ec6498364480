namespace Vela.Client;

/// <summary>The role's servant: one page for its training, one to raise it and for its forms.</summary>
public sealed class ServantPanel : ElementPanel
{
    protected override ElementType Type => ElementType.SERVANT_ELEMENT;
    protected override SubPanelLogic MakeGrowth(SceneObject page) => UIManager.ViewOn<ServantTrainingPage>(page);
    protected override SubPanelLogic MakeLooks(SceneObject page) => UIManager.ViewOn<ServantFormPage>(page);

    /// <summary>The servant has another form, or can have one.</summary>
    public void RefreshForm() => ((ServantFormPage)Looks).RefreshForm();

    [Growth(StrongerPanel.ActivityType.ServantStep)] static int Steps(CRoleObject role) => role.GetElementByType(ElementType.SERVANT_ELEMENT)?.ElementStep ?? 0;
}

public static partial class MessageHandler
{
    /// <summary>The servant has got a form for things.</summary>
    static partial void RefreshServantForm() => UIManager.GetPanelScript<ServantPanel>()?.RefreshForm();
}
