/*
 * Joins two pages, the grades and the Keeper's chair, under one pair of toggles. OnInit finds both
 * pages and binds their buttons once; OnOpen merely turns on a toggle, whose handler closes the
 * other page and opens its own. OnLeave closes both, so either close must bear being called on a
 * page that wasn't open.
 */
namespace Vela.Client;

/// <summary>
/// The way up to the Keeper's chair, grade by grade, and who has the chair. It opens with an <see cref="ImmortalGradeShowType"/> and perhaps
/// the grade to show.
/// </summary>
public sealed partial class ImmortalGradePanel : PanelLogic
{
    public enum ImmortalGradeShowType { Immortal, Emperor }

    const int Nowhere = -1;

    /// <summary>The grade to show next.</summary>
    int jumpId = Nowhere;
    UICommonBind _immortal = null!, _emperor = null!;

    public override void OnInit()
    {
        base.OnInit();
        (_immortal, _emperor) = (Child<UICommonBind>("bind_Immortal"), Child<UICommonBind>("bind_Emperor"));
        BindButton(Child<Button>("btn_Close"), HideSelf);
        InitImmortal();
        InitEmperor();
        BindUIToggle(Child<UIToggle>("tog_Immortal"), isOn => Switch(isOn, CloseEmperor, OpenImmortal));
        BindUIToggle(Child<UIToggle>("tog_Emperor"), isOn => Switch(isOn, CloseImmortal, OpenEmperor));
    }

    static void Switch(bool isOn, Action leave, Action enter)
    {
        if (!isOn)
            return;
        leave();
        enter();
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // The page may come as the enum or as its number, so 1 opens the Keeper's chair. Without
        // arguments the grades are shown.
        var type = showParams switch { [ImmortalGradeShowType given, ..] => given, [int number, ..] => (ImmortalGradeShowType)number, _ => ImmortalGradeShowType.Immortal };
        if (type == ImmortalGradeShowType.Immortal)
        {
            // Set before the toggle is switched, since opening the page reads jumpId in
            // ChooseGrade.
            jumpId = showParams is [_, int grade, ..] ? grade : jumpId;
            Child<UIToggle>("tog_Immortal").SwitchToggleOn();
        }
        else if (type == ImmortalGradeShowType.Emperor)
            Child<UIToggle>("tog_Emperor").SwitchToggleOn();
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    protected override void OnLeave()
    {
        CloseImmortal();
        CloseEmperor();
    }
}
