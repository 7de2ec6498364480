/*
 * Leads through the steps of a marriage with one button for each. OnStep keeps marryStep equal to
 * the role's property and moves the mark to the button whose turn it is; a click passes button and
 * step to Find, and Go opens the panel or shows the reason that comes back. Find compares steps
 * with <, so it relies on the order of the MARRY_STEP values.
 */
using static Vela.Client.MessageDefine.MARRY_STEP;

namespace Vela.Client;

/// <summary>The five steps to a marriage: where the player stands, and the way on.</summary>
public sealed class MarriedProcessPanel : PanelLogic
{
    const int Married = 160002, NobodyYet = 160003, NoHourYet = 160004, NotTimeYet = 17889;
    const int MarriagePage = (int)FriendDefine.FriendTab.Married;

    /// <summary>In their order.</summary>
    internal static readonly string[] Steps = ["TiQinBtn", "YuYueBtn", "YaoQingBtn", "JuBanBtn", "JiNianBtn"];

    int marryStep;

    /// <summary>What a button does: opens a panel, or says why not. With neither nothing happens.</summary>
    internal static (string Panel, Args Arguments, int Reason) Find(string button, int step) => (button, (MessageDefine.MARRY_STEP)step) switch
    {
        ("TiQinBtn", MARRY_STEP_NONE) => (nameof(MarriedComfirmPanel), [], 0),
        ("TiQinBtn", MARRY_STEP_WAIT) => (nameof(MarriedComfirmPanel), [true], 0),
        ("TiQinBtn", _) => ("", [], Married),
        ("YuYueBtn", < MARRY_STEP_YYHL) => ("", [], NobodyYet),
        ("YuYueBtn", MARRY_STEP_YYHL) => (nameof(ReservationPanel), [], 0),
        ("YaoQingBtn", < MARRY_STEP_INVT) => ("", [], NoHourYet),
        ("YaoQingBtn", MARRY_STEP_INVT) => (nameof(IvttPanel), [], 0),
        ("JuBanBtn", < MARRY_STEP_WEDD) => ("", [], NotTimeYet),
        ("JuBanBtn", MARRY_STEP_WEDD) => (nameof(InvitationPanel), [], 0),
        ("JiNianBtn", _) => (nameof(FriendPanel), [MarriagePage, true], 0),
        _ => ("", [], 0),
    };

    public override void OnInit()
    {
        base.OnInit();
        BindButton(Child<Button>("Btn_Close"), HideSelf);
        // Each click looks at marryStep anew, so the bindings made here stay right when the step
        // changes.
        foreach (var button in Steps)
            BindButton(Child<Button>(button), () => Go(Find(button, marryStep)));
    }

    static void Go((string Panel, Args Arguments, int Reason) way)
    {
        // A panel goes before a reason. YuYueBtn at MARRY_STEP_INVT has neither, as its step is
        // past.
        if (way.Panel.Length > 0)
            UIManager.CreatePanel(way.Panel, true, false, way.Arguments);
        else if (way.Reason != 0)
            SystemText.ShowNoneSystemText(way.Reason, null);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        Listeners.Add(Role, ObjPropDefine.PropMarryStep, OnStep, now: true);
    }

    void OnStep(IGameSceneObject? role)
    {
        marryStep = Role?.ReadInt(ObjPropDefine.PropMarryStep) ?? 0;
        var mark = Child("Select").transform;
        // Step 1 marks Steps[0] and step 3 marks Steps[2], YaoQingBtn; Math.Max keeps a step of 0
        // on the first button. A value outside the range leaves the mark where it is.
        if (marryStep is >= (int)MARRY_STEP_NONE and <= (int)MARRY_STEP_MARK)
            mark.SetParent(Child(Steps[Math.Max(marryStep - 1, 0)]).transform, keepWorld: false);
        // First among its siblings, the mark is drawn beneath the button's other children.
        mark.siblingIndex = 0;
    }
}
