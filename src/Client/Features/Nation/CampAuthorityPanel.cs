/*
 * Shows a row for each official who holds a post, with a pair of buttons for each right. OnOpen
 * asks for the rights, and the answer reaches ShowOfficials through the role's OnMsgAuthority. The
 * switches write straight into the role's table, and ApplyBtn sends that table as a whole.
 */
namespace Vela.Client;

/// <summary>What each official may do: a switch for each right, which is a bit of a number.</summary>
public sealed class CampAuthorityPanel : SubPanelLogic
{
    const string Page = "MaskBG/Buttom/";

    readonly Dictionary<ENationOfficialType, SceneObject> officialDic = [];
    Dictionary<ENationOfficialType, long> authorityDic = [];

    public CampPanel? parentRoot { get; set; }

    public override void OnInit()
    {
        base.OnInit();
        // The upper bound is left out. Rows stay hidden until ShowOfficials knows who holds the
        // post.
        for (var post = ENationOfficialType.NATION_OFFICIAL_ZhFW; post < ENationOfficialType.NATION_OFFICIAL_ZhHSh; post++)
        {
            officialDic[post] = ChildAt($"{Page}Content/Official{(int)post}");
            officialDic[post].SetActive(false);
        }
        BindButton(ChildAt<Button>(Page + "ApplyBtn"), () =>
        {
            MessageHandler.OnLogicSetAuthority(authorityDic);
            parentRoot.Alive()?.ClosePart();
        });
        BindButton(ChildAt<Button>("MaskBG/Top/CloseBG/BtnClose"), () => parentRoot.Alive()?.ClosePart());
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        // The answer clears and refills the role's table, so switches that were turned but not
        // sent are gone then.
        MessageHandler.OnLogicGetAuthority();
    }

    protected override void OnLeave()
    {
        // OnMsgAuthority finds the page through this reference and must not reach one that is
        // closed.
        if (parentRoot.Alive() is { } panel)
            panel.authorityPart = null;
    }

    public void ShowOfficials(Dictionary<ENationOfficialType, long> authorities)
    {
        authorityDic = authorities;
        // Stays true without a role or without any named official who has a row; then the Nobody
        // part shows.
        var isEmpty = true;
        foreach (var (post, official) in Role?.officialDic ?? [])
        {
            if (!officialDic.TryGetValue(post, out var row))
                continue; // the king
            row.SetActive(official.name.Length > 0);
            if (official.name.Length == 0)
                continue;
            isEmpty = false;
            row.FindChild<Text>("Name")!.text = official.name;
            row.FindChild<Text>("Post")!.text = Role!.GetOfficialName(post);
            ShowSwitches(post, row);
        }
        ChildAt(Page + "Nobody").SetActive(isEmpty);
    }

    void ShowSwitches(ENationOfficialType post, SceneObject row)
    {
        var right = 0;
        // The order of the children decides the bit: the first whose name contains "Btn" gets 2,
        // the second 4, the third 8, and bit 0 isn't used. Reordering them in the scene changes
        // what each switch grants. 1L keeps the shift in 64 bits.
        for (var i = 0; i < row.transform.childCount; i++)
            if (row.transform.GetChild(i) is var child && child.name.Contains("Btn"))
                ShowSwitch(post, child.sceneObject, 1L << ++right);
    }

    void ShowSwitch(ENationOfficialType post, SceneObject part, long bit)
    {
        var (grant, revoke) = (part.FindChild<Button>("OfficeBtn")!, part.FindChild<Button>("DeposeBtn")!);
        void Show()
        {
            var has = (authorityDic.GetValueOrDefault(post) & bit) != 0;
            grant.sceneObject.SetActive(!has);
            revoke.sceneObject.SetActive(has);
        }
        void Turn()
        {
            // XOR turns over this one bit: with bit 4, rights of 6 become 2, and 2 becomes 6
            // again. A post without an entry counts as 0.
            authorityDic[post] = authorityDic.GetValueOrDefault(post) ^ bit;
            Show();
        }
        Show();
        // Only one of the two shows at a time, so both can share the same turn.
        BindButton(grant, Turn);
        BindButton(revoke, Turn);
    }
}
