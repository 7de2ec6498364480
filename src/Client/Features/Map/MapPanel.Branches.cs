/*
 * Lets the player move between the parallel lines of a scene from the map. InitBranches runs each
 * time the map part opens: it binds the button and follows the role's "CurBranchNo" for the label.
 * A click folds the list out or in, and a tapped row hands its number to OnSelectBranch, which
 * folds the list and sends the request. The label follows the role's property, not the tap.
 */
namespace Vela.Client;

public partial class MapPanel // the lines of a scene that is there several times
{
    Button branchBtn = null!;
    SceneObject? branchPanelIns;
    UIText branchTex = null!;
    bool bOpenBranch;
    /// <summary>
    /// Kept so that OnSelectBranch compares with the line of the same role that the label follows.
    /// </summary>
    CRoleObject? _branchRole;

    /// <summary>A line to choose.</summary>
    public sealed class BranchItem : SubPanelLogic
    {
        UIText tex = null!;
        Button btn = null!;
        Action<int>? callback;

        public override void OnInit()
        {
            base.OnInit();
            (tex, btn) = (Child<UIText>("Text"), Get<Button>()!);
        }

        public void SetCallback(Action<int> callback) => this.callback = callback;

        public override void OnOpen(Args? args)
        {
            base.OnOpen(args);
            // Anything but exactly one int leaves the row with the text and the tap it had.
            if (args is not [int branch])
                return;
            BindButton(btn, () => callback?.Invoke(branch));
            tex.text = NameOf(branch);
        }
    }

    static string NameOf(int branch) => Local("636", branch);

    void InitBranches()
    {
        (branchBtn, branchTex) = (mapPart.Get<Button>("BranchButton")!, mapPart.Get<UIText>("BranchText")!);
        branchPanelIns = mapPart.Get<SceneObject>("BranchPanel");
        branchBtn.sceneObject.SetActive(SceneData.GetTpl(GameSceneManager.sceneID) is { IsBranch: 1 });
        BindButton(branchBtn, OnClickBranch);
        _branchRole = ObjectManager.mRole;
        Listeners.Add(_branchRole, "CurBranchNo", RefreshBranchTex, now: true);
        CloseBranchPanel();
    }

    void RefreshBranchTex(IGameSceneObject? obj)
    {
        var branch = 0;
        obj?.QueryPropInt("CurBranchNo", ref branch);
        branchTex.text = NameOf(branch);
    }

    void OnClickBranch()
    {
        bOpenBranch = !bOpenBranch;
        if (bOpenBranch)
            OpenBranchPanel();
        else
            CloseBranchPanel();
    }

    void OpenBranchPanel()
    {
        if (branchPanelIns.Alive() is not { } panel)
            return;
        panel.SetActive(true);
        mapPart.Get<LoopList>("UIBranchLoopScroll")!.Show<BranchItem, int>(GetBranchList(), RefreshBranchItem);
    }

    /// <summary>
    /// Lines count from 1: a BranchNum of 3 gives 1, 2, 3. A scene without a row in BranchSceneData
    /// gives an empty list.
    /// </summary>
    static List<int> GetBranchList() => [.. Enumerable.Range(1, BranchSceneData.GetTpl(GameSceneManager.sceneID)?.BranchNum ?? 0)];

    void RefreshBranchItem(BranchItem item, int branch)
    {
        item.SetCallback(OnSelectBranch);
        item.Open([branch]);
    }

    void OnSelectBranch(int branch)
    {
        CloseBranchPanel();
        // Stays 0 without a role or its data; no row has that number, so the request then goes
        // out.
        var here = 0;
        _branchRole?.mDataObject?.QueryPropInt("CurBranchNo", ref here);
        if (branch == here)
            SystemText.ShowNoneSystemText(HereAlready, null);
        else
            MessageHandler.OnRequestBranchScene(branch);
    }

    void CloseBranchPanel()
    {
        if (branchPanelIns.Alive() is not { } panel)
            return;
        bOpenBranch = false;
        panel.SetActive(false);
    }
}
