/*
 * Lets the role pick one of two camps, or either one. OnOpen asks for the state of both, and
 * RefreshCampInfo paints each door from it and binds the doors that can be chosen. A choice only
 * sends a message; the panel moves on when the role's Nation property changes, which
 * OnNationChange answers by showing the picture of the new camp and starting the timer that closes
 * the panel.
 */
using System.Globalization;

namespace Vela.Client;

/// <summary>Two doors, one for each camp, and a way to leave it to chance. It goes by itself once the role has a camp.</summary>
public sealed class CampChoosePanel : PanelLogic
{
    const string Nation = "Nation", ClosePanelTimer = "CampChoosePanelClose";
    const int Any = 3, SecondsToSee = 5;

    static readonly CampType[] Camps = [CampType.JIANG, CampType.CHAO];

    protected override bool ComesByItself => true;

    static string PathOf(CampType camp, string part) => $"Root/ChooseCamp/Camp{(int)camp}/{part}";

    public override void OnInit()
    {
        base.OnInit();
        BindButton("Camp3", () => OnChooseCamp(Any));
        BindButton("backBtn", HideSelf);
        BindButton(ChildAt<Button>("Root"), HideSelf, ButtonAniType.none);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // OnNationChange hides Root, so a later opening has to bring it back.
        ChildAt("Root").SetActive(true);
        foreach (var camp in Camps)
            ChildAt($"Nation{(int)camp}").SetActive(false);
        Listeners.Add(Role, Nation, OnNationChange);
        MessageHandler.OnLogicQueryCampChoose();
    }

    /// <summary>
    /// Without this, a panel closed by hand within the five seconds would leave a timer that could
    /// hide the next one.
    /// </summary>
    protected override void OnLeave() => TimerManager.Destroy(ClosePanelTimer);

    /// <param name="camps">Nothing happens unless both are there.</param>
    public void RefreshCampInfo(Dictionary<int, CampChoose> camps)
    {
        if (!Array.TrueForAll(Camps, camp => camps.ContainsKey((int)camp)))
            return;
        // Only when both shares are 0 does each door read 50%; 0 and 100 are shown as they are.
        var isNew = camps[(int)CampType.JIANG].ratio == 0 && camps[(int)CampType.CHAO].ratio == 0;
        foreach (var camp in Camps)
        {
            var offer = camps[(int)camp];
            foreach (var ground in (ReadOnlySpan<string>)["Bg01", "Bg02"])
                ChildAt<UIImage>(PathOf(camp, ground)).Grey(!offer.bChoose);
            ChildAt(PathOf(camp, "Desc10")).SetActive(!offer.bChoose);
            WriteAt(PathOf(camp, "Num"), (isNew ? 50 : offer.ratio).ToString(CultureInfo.InvariantCulture) + "%");
            var button = ChildAt<Button>(PathOf(camp, "ChooseBtn"));
            button.ShowReady(offer.bChoose);
            if (offer.bChoose)
                BindButton(button, () => OnChooseCamp((int)camp));
            else
                button.onClick.Clear(); // it may have been open a moment ago
        }
    }

    /// <param name="camp">3 for any.</param>
    public void OnChooseCamp(int camp)
    {
        void Choose() => GameCommand.SendCustom(CustomHeader.CLIENT_CUSTOMMSG_SELECT_CAMP, [camp]);
        // Only a named camp asks for confirmation; 3 is not in Camps and is sent at once.
        if (Array.IndexOf(Camps, (CampType)camp) >= 0)
            SystemPrompt.ShowMsgBox("", Local("CampChoosePanel_SelectNation"), PromptType.Style.CANCEL_OK, _ => Choose(), sureText: "573");
        else
            Choose();
    }

    void OnNationChange(IGameSceneObject? role)
    {
        var nation = 0;
        // Without a role the nation stays 0: both pictures are off and the panel stays open.
        role?.QueryPropInt(Nation, ref nation);
        foreach (var camp in Camps)
            ChildAt($"Nation{(int)camp}").SetActive(nation == (int)camp);
        if (nation == 0)
            return;
        ChildAt("Root").SetActive(false);
        TimerManager.AddDelayTimer(ClosePanelTimer, SecondsToSee, _ => HideSelf());
    }
}
