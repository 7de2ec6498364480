/*
 * Lists the killings with a link for each killer. Opening only sends the request; the rows are
 * filled when the answer comes in through OnRefresh. Leaving the panel takes the sign off the main
 * screen.
 */
namespace Vela.Client;

/// <summary>Which players have won against the role lately, the last one first. A name leads to its player.</summary>
public class DeadDetailsPanel : PanelLogic
{
    const string NameColor = TextColors.Killer;

    SceneObject _nobody = null!;

    public override void OnInit()
    {
        _nobody = Child("Nobody");
        BindButton(Child<Button>("Btn_close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        // Until the answer is there, nobody knows whether the list is empty, so the notice stays
        // hidden.
        _nobody.SetActive(false);
        MessageHandler.OnLogicRequestDeadInfo();
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is not [List<DeadDetailInfo> killings])
            return;
        DeadDetailInfo[] list = [.. killings.AsEnumerable().Reverse()]; // the server tells the oldest first
        _nobody.SetActive(list.Length == 0);
        Child<LoopList>("UIScroll").Show(list, static (row, killing) =>
        {
            var line = row.Get<TextPic>("Txt1")!;
            // Rows are used again on the next refresh; without clearing, handlers would pile up
            // and one click would run several times.
            line.onHrefClick.Clear();
            line.onHrefClick.Add(ChatModule.OnClickUrl);
            line.text = Describe(killing);
        });
    }

    /// <summary>
    /// The moment is told in the local time of the device, and the place by x and z only, without
    /// the height.
    /// </summary>
    internal static string Describe(DeadDetailInfo killing)
    {
        var time = DateTimeOffset.FromUnixTimeSeconds(killing.deadTime).LocalDateTime;
        var name = ChatModule.Plain(killing.name);
        var link = new ChatUrl(ChatUrl.UrlType.Name, "", name,
            ChatModule.GenerateUrl([(int)ChatUrl.UrlType.Name, name, killing.level, killing.vipLevel, killing.sex, killing.job, ChatModule.Plain(killing.guildName)]), NameColor);
        return Local("205", UtilTools.ConvertMoment(time),
            link.Format(), GetString(killing.deadScene, StringType.SceneName), killing.x, killing.z);
    }

    protected override void OnLeave() => Role?.HideDeadDetailTip();
}
