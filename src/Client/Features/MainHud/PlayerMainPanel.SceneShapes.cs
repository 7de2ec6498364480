/*
 * Gives the main screen another form in scenes that call for one. Methods marked with
 * SceneShapeAttribute are gathered by reflection into a table with one entry for a scene mode;
 * entering a special scene runs the entry for the current mode, if it has one, and leaving closes
 * the open tab and the instance button. The Cross methods are a pair for shapes to share: the
 * first strips the screen, the second puts parts, buttons and chat back.
 */
using System.Reflection;

namespace Vela.Client;

public partial class PlayerMainPanel // its shape in scenes of their own kind
{
    /// <summary>
    /// Filled once, when the class is initialised. The delegates hold no panel, so the caller hands
    /// one in, and the table outlives any single panel.
    /// </summary>
    static readonly Dictionary<SceneMode, Action<PlayerMainPanel>> Shapes = FindShapes();

    static Dictionary<SceneMode, Action<PlayerMainPanel>> FindShapes()
    {
        var shapes = new Dictionary<SceneMode, Action<PlayerMainPanel>>();
        // Private methods count, inherited ones don't, and a method with several attributes is
        // entered under each mode. One with a parameter or a result is logged and skipped, because
        // CreateDelegate would throw and the failed static initialiser would make the class
        // unusable.
        foreach (var method in typeof(PlayerMainPanel).GetMethods(BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Instance | BindingFlags.DeclaredOnly))
            foreach (var shape in method.GetCustomAttributes<SceneShapeAttribute>())
                if (method.GetParameters().Length > 0 || method.ReturnType != typeof(void))
                    LogHelper.Error($"[Hud] {method.Name} can't shape the main screen: it takes or gives something");
                else if (!shapes.TryAdd(shape.Mode, method.CreateDelegate<Action<PlayerMainPanel>>()))
                    LogHelper.Error($"[Hud] {method.Name} is left out: scenes of the kind {shape.Mode} have a shape already");
        return shapes;
    }

    partial void OnEnterSpecialAcitivty()
    {
        if (Shapes.TryGetValue(GameSceneManager.GetSceneMode(), out var enter))
            enter(this);
    }

    partial void OnExitSpecialAcitivty()
    {
        if (curShowTab != SpecialTab.NULL)
            CloseSpecialTab(curShowTab);
        CloseInstanceBtn();
    }

    /// <summary>The world is left, and no next scene will call what undoes the shape.</summary>
    void EndShape() => GameSceneManager.mSceneChanged.FinishCallsOf(this);

    // What several shapes share

    /// <summary>Far from home there are neither the usual ways to other panels nor chat with everybody.</summary>
    public void CrossShowPart()
    {
        ShowCrossParts(false);
        uiLeftTop.Get<Button>("BtnRole")!.onClick.Clear();
        uiLeftTop.Get<Button>("BtnVip", optional: true).Alive()?.onClick.Clear();
        SwitchRightBottom(RightBottomShowType.SkillPart);
        ChatModule.SetChatWarMode(true);
        ShowFlashSaleBtn(false);
        UIManager.HidePanel(nameof(FastUseItemPanel));
        UnInitBuffEffect();
    }

    /// <summary>
    /// CrossShowPart cleared the click handlers of the role and VIP buttons, so they are bound anew
    /// here.
    /// </summary>
    public void CrossHidePart()
    {
        ShowCrossParts(true);
        BindRoleButton();
        BindVipButton();
        uiMiddleBottom.Show("Btn_world", true);
        uiMiddleBottom.Show("Btn_party", true);
        ChatModule.SetChatWarMode(false);
        Role?.RefreshFlashSale(null);
        InitBuffEffect();
    }

    partial void BindVipButton();

    void ShowCrossParts(bool shown)
    {
        uiRightTop.Show("Activity", shown);
        uiRightBottom.Show("FuncPart", shown);
        // These four may be absent from a layout or already destroyed, and are then passed over.
        foreach (var (region, part) in (ReadOnlySpan<(UICommonBind, string)>)
            [(uiLeftBottom, "Btn_TakePhoto"), (uiLeftTop, "PKMode"), (uiLeftTop, "VipRate"), (uiMiddleBottom, "Btn_haoyou")])
            region.Get<SceneObject>(part, optional: true).Alive()?.SetActive(shown);
    }

    /// <summary>Takes tasks and team away.</summary>
    public void HideLeftMid() => uileftMiddle.sceneObject.SetActive(false);
    public void ShowLeftMid() => uileftMiddle.sceneObject.SetActive(true);
}
