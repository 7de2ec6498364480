namespace Vela.Client;

/// <summary>A property with its value, in lists of what a look or a level gives.</summary>
public sealed class ElementPropItem : SubPanelLogic
{
    Text txt_Name = null!, txt_Value = null!;

    public override void OnInit()
    {
        (txt_Name, txt_Value) = (Child<Text>("txt_Name"), Child<Text>("txt_Value"));
    }

    /// <param name="args">A <see cref="PropParam"/>.</param>
    public override void OnOpen(Args? args)
    {
        if (args is [PropParam line, ..])
            (txt_Name.text, txt_Value.text) = (line.Name, line.value);
    }
}
