/*
 * Lists the attributes that the role's looks add up to, one text line each. OnOpen collects them
 * in a pack, refills the lines left from the last opening, copies propItem for those still lacking
 * and destroys the surplus; Line formats each value.
 */
namespace Vela.Client;

/// <summary>Lists what the role's looks themselves add to its attributes.</summary>
public sealed class SubFashionProp : SubPanelLogic
{
    const string RateStr = "Rate", RunSpeedStr = "RunSpeedAdd";
    const string Percent = "RolePanel_BondFormat2_3", Plain = "RolePanel_BondFormat2_1";
    /// <summary>
    /// Comes to 12.5 for each point, so a speed value of 2 is shown as 25.
    /// </summary>
    const float SpeedPercent = .125f * 100;

    SceneObject propItem = null!, emptyGo1 = null!;
    Transform propParent1 = null!;

    public override void OnInit()
    {
        propItem = transform.Find("TipObject/BG/lblProp")!.sceneObject;
        propParent1 = transform.Find("TipObject/BG/WeaponPart/Props")!;
        emptyGo1 = transform.Find("TipObject/BG/WeaponPart/Empty")!.sceneObject;
        BindButton(transform.Find("ClosedBtn")!.sceneObject.Get<Button>(), Hide);
    }

    public override void OnOpen(Args? args)
    {
        var pack = new BasePropTpl();
        // Without a role this is false and the pack stays as it was made, so the empty notice
        // appears.
        var any = Role?.GetFashionTotalAddPackage(ref pack) == true;
        emptyGo1.SetActive(!any);
        propParent1.sceneObject.SetActive(any);
        var rows = 0;
        foreach (var (name, value) in pack.GetPropsListWithoutZero())
        {
            if (rows >= propParent1.childCount)
            {
                var made = EngineObject.Copy(propItem);
                made.transform.AttachTo(propParent1);
                made.SetActive(true);
            }
            propParent1.GetChild(rows++).sceneObject.Get<Text>()!.text = Line(name, value);
        }
        // With 5 children and 2 rows, 4, 3 and 2 are destroyed. Going down keeps the remaining
        // indices valid even if a child leaves its parent at once.
        for (var i = propParent1.childCount - 1; i >= rows; i--)
            EngineObject.Destroy(propParent1.GetChild(i).sceneObject);
    }

    static string Line(string name, int value)
    {
        var text = Local(name);
        // Speed is tested by its full name because that name lacks "Rate" and its value needs
        // scaling. The search for "Rate" heeds case.
        return name == RunSpeedStr ? Local(Percent, text, value * SpeedPercent)
            : Local(name.Contains(RateStr, StringComparison.Ordinal) ? Percent : Plain, text, value);
    }
}
