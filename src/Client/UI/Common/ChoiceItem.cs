namespace Vela.Client;

/// <summary>An entry of a list of which one is chosen; a mark in its layout shows which.</summary>
public abstract class ChoiceItem : SubPanelLogic
{
    SceneObject _mark = null!;

    public bool IsSelect
    {
        get;
        set => _mark.SetActive(field = value);
    }

    public override void OnInit() => _mark = Child("gameObject_SelectMark");
}
