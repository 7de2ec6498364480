namespace Vela.Client;

/// <summary>What a role is good at, in groups. What is 0 waits behind "All".</summary>
public sealed class AttributeColumns : UIBase
{
    /// <summary>Heights of rows, and sizes of names and values: among all, usually, and of the one that leads its group.</summary>
    static readonly (float Height, int Name, int Value) Small = (29, 17, 18), Usual = (42, 18, 20), First = (64, 22, 34);

    [Authored] public UIToggle? all { get; set; }

    protected override void Created() => BindUIToggle(all, _ => Draw());

    /// <summary>The values have changed. A row is a name with its value, a head only a name.</summary>
    public void Draw()
    {
        for (var i = 0; i < transform.childCount; i++)
            for (var (group, k) = (transform.GetChild(i), 0); k < group.childCount; k++)
                if (group.GetChild(k) is UIRect { childCount: 2 } row && row.GetChild(0).Get<UIText>() is { } name && row.GetChild(1).Get<UIText>() is { } value)
                {
                    row.sceneObject.SetActive(all!.isOn || value.text.AsSpan().IndexOfAnyExcept("0.%") >= 0);
                    (var height, name.fontSize, value.fontSize) = all.isOn ? Small : k == 1 ? First : Usual;
                    row.SetSize(1, height);
                }
    }
}
