/*
 * Holds together the window of the role's camp: offices, activities, and honour with the weekly
 * task. OnInit lets each part find its objects once, OnOpen starts the offices and the honour, and
 * OnLeave undoes that in turn. A role without a camp is sent to CampChoosePanel instead. The parts
 * share the path to the offices, the test for the king and the short message of Tell.
 */
namespace Vela.Client;

/// <summary>The window of the role's camp: how it stands against the other one, its offices and their notice, its task of the week.</summary>
public sealed partial class CampPanel : PanelLogic
{
    /// <summary>Who holds an office; nobody when there is no name.</summary>
    public sealed class OfficialInfoData
    {
        public string name = "";
        /// <summary>The <see cref="ENationOfficialType"/>.</summary>
        public int officail;
        /// <summary>How the holder looks: "sex=1,job=4".</summary>
        public string args = "";
        /// <summary>Seconds until the office may change hands again.</summary>
        public long cd;
        public string notice = "";
        public long noticeCD;

        public int sex => ValueAt(0);
        public int job => ValueAt(1);

        /// <summary>
        /// Goes by position and ignores the key: "sex=1,job=4" gives 1 at 0 and 4 at 1, and the
        /// reverse order would swap them. A missing or malformed pair gives 0.
        /// </summary>
        int ValueAt(int index) => args.Split(',').ElementAtOrDefault(index)?.Split('=') is [_, var value] ? UtilTools.IntParse(value) : 0;
    }

    const string Offices = "MaskBG/Buttom/HonorPart/Right/OfficialPanel/";

    SceneObject wulin = null!, chaoting = null!, rules = null!;

    /// <summary>
    /// False when there is no role.
    /// </summary>
    static bool IsKing => Role?.mOfficial == ENationOfficialType.NATION_OFFICIAL_ZhHSh;

    static void Tell(string key, params Args values) => SystemText.ShowNoneSystemText(Local(key, values), 2);

    public override void OnInit()
    {
        base.OnInit();
        (wulin, chaoting, rules) = (ChildAt("WuLinIcon"), ChildAt("ChaoTingIcon"), ChildAt("ApplyRulePanel"));
        InitOffices();
        InitActivities();
        InitHonour();
        BindButton("MaskBG/Top/CloseBG/BtnClose", HideSelf, isPath: true);
        BindButton(ChildAt<Button>(Offices + "Help"), ShowRules);
        BindButton(ChildAt<Button>("ApplyRulePanel/TipBG/TipCancelBtn"), HideRules);
        // A press on the page's own background closes it, as its button does.
        BindButton(rules.Get<Button>(), HideRules, ButtonAniType.none);
        BindExit(ChildAt<Button>("MaskBG/Buttom/BtnElection"), nameof(CampSelectionPanel));
        // CampRewardPanel matches an int, a string and an int; an enum value would not match as an
        // int, hence the cast. The giver and the kind go unused when giving.
        BindExit(ChildAt<Button>("MaskBG/Buttom/BtnGift"), nameof(CampRewardPanel), (int)CampGiftCategory.CAMP_GIFT_CATEGORY_GIVE, "", 0);
        HideRules();
    }

    void ShowRules()
    {
        WriteAt("ApplyRulePanel/TipBG/DescBG/Viewport/DescText", Local($"CampPanel_Help{Role?.Nation}"));
        rules.SetActive(true);
    }

    void HideRules() => rules.SetActive(false);

    public override void OnOpen(Args? showParams)
    {
        // Only a role known to have no camp is turned away; a missing role gives null and goes on.
        if (Role?.Nation == (int)CampType.None)
        {
            HideSelf(); // first things first
            UIManager.CreatePanel<CampChoosePanel>();
            return;
        }
        base.OnOpen(showParams);
        OpenOffices();
        OpenHonour();
        wulin.SetActive(Role?.Nation == (int)CampType.JIANG);
        chaoting.SetActive(Role?.Nation == (int)CampType.CHAO);
    }

    protected override void OnLeave()
    {
        LeaveOffices();
        LeaveHonour();
        HideRules();
        activityPart.SetActive(false);
    }
}
