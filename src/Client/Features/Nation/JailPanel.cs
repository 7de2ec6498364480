/*
 * Lets the player choose between a bet and paying to lower the crime value. The bet leads through
 * an intro to GamblePanel, while the bribe closes this panel and goes on through a question, a
 * prompt for the amount and a last confirmation. ConfirmCallBack is static and reads the role
 * anew, so that second path doesn't need the panel to be open any more.
 */
namespace Vela.Client;

/// <summary>What the warden offers: a bet on time off, or to buy off crime.</summary>
public sealed class JailPanel : PanelLogic
{
    public enum JailSelectType { Gamble = 0, Bribery = 1 }

    Button gambleBtn = null!, briberyBtn = null!, startBtn = null!;
    Text content = null!;
    SceneObject selectNode = null!, introNode = null!;
    JailSelectType selectType;

    /// <summary>
    /// The price of one point of crime, twice the configured value: 50 there makes 100 here.
    /// ConfirmCallBack multiplies it as a long, since 30,000,000 points at 100 come to
    /// 3,000,000,000, more than an int holds.
    /// </summary>
    static int PriceOfOne => 2 * GameConfigManager.GetIntVal("DecreaseCrimeVal");

    public override void OnInit()
    {
        base.OnInit();
        (gambleBtn, briberyBtn, startBtn) = (ChildAt<Button>("TweenRoot/Select/gamble"), ChildAt<Button>("TweenRoot/Select/bribery"), ChildAt<Button>("TweenRoot/Intro/start"));
        (content, selectNode, introNode) = (ChildAt<Text>("TweenRoot/content"), ChildAt("TweenRoot/Select"), ChildAt("TweenRoot/Intro"));
        BindButton(ChildAt<Button>("Mask"), HideSelf);
        BindButton(ChildAt<Button>("TweenRoot/BGItem4/ClosedBtn"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        RefreshSelectNode();
    }

    void RefreshSelectNode()
    {
        // Runs at each opening, so a panel that was closed at the intro begins with the choice
        // again.
        selectNode.SetActive(true);
        introNode.SetActive(false);
        content.text = Local("JailPanel_BaseContent");
        BindButton(gambleBtn, () =>
        {
            selectType = JailSelectType.Gamble;
            RefreshIntroNode();
        });
        BindButton(briberyBtn, Bribe);
    }

    void RefreshIntroNode()
    {
        selectNode.SetActive(false);
        introNode.SetActive(true);
        // Only the bet has a text and a start action here. Bribery goes through Bribe, which
        // leaves selectType as it is.
        if (selectType != JailSelectType.Gamble)
            return;
        content.text = Local("JailPanel_GambleIntro");
        BindButton(startBtn, () =>
        {
            HideSelf();
            UIManager.CreatePanel<GamblePanel>();
        });
    }

    void Bribe()
    {
        // The prompt that follows is given int.MaxValue as its last number, not the role's crime
        // value; the comparison with that value is made in ConfirmCallBack.
        HideSelf();
        SystemPrompt.ShowMsgBox("DecreaseCrimeTitle", Local("DecreaseCrime"), PromptType.Style.CANCEL_OK, static _ => UIManager.CreatePanel<PurchasePromptPanel>(true,
            [Local("CrimeDesc"), PriceOfOne, 1, int.MaxValue, (Action<int>)ConfirmCallBack, PurchasePromptPanel.PurchaseT.Criminal]), sureText: "DecreaseCrimeTitle");
    }

    /// <summary>The player has said how much of the bad name is to go.</summary>
    public static void ConfirmCallBack(int count)
    {
        // A missing role is treated like one without crime. With a crime value of 30, a count of
        // 31 is refused and 30 goes on to the confirmation.
        if (Role is not { criminalValue: > 0 } role)
            SystemText.ShowNoneSystemText("CrimeValueNotEnough", 2);
        else if (count > role.criminalValue)
            SystemText.ShowNoneSystemText("InvalidCrimeValue", 2);
        else
            SystemPrompt.ShowMsgBox("", Local("DecreaseCrimeTip", count * (long)PriceOfOne, count), PromptType.Style.OK, _ =>
            {
                // The role is read again because its crime value can change while the box is open;
                // if none is left, nothing is sent.
                if (Role?.criminalValue >= 1)
                    MessageHandler.BuyOffCrime(count);
            }, sureText: "573");
    }
}
