using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>
/// For whoever has used up what the own VIP level allows: what that is, and which level gives more. Opened with a <see cref="VipRightType"/>, as such or as
/// its number; with <see cref="VipRightType.Null"/> a level follows, which is only named.
/// </summary>
public sealed class VipUpgradePrompt : PanelLogic
{
    const int NothingMore = 140020;

    VipRightType curVipType;

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("BtnOneKey"), static () => UIManager.CreatePanel<VipPanel>(true));
        foreach (var name in (ReadOnlySpan<string>)["BtnBuy", "Close", "CloseBtn"])
            BindButton(uiComBind.Get<Button>(name), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        curVipType = showParams is [{ } right, ..] ? (VipRightType)Convert.ToInt32(right) : VipRightType.Null;
        var (more, level) = (0, showParams is [_, int named, ..] ? named : 0);
        if (curVipType != VipRightType.Null && VipRightData.GetTpl(curVipType) is not { Values.Length: > 0 })
        {
            LogHelper.Error($"ID:{curVipType} In VipRight.xml Error");
            HideSelf();
        }
        else if (curVipType != VipRightType.Null && !VipRightData.GetVipRightNextTimes(curVipType, out more, out level))
        {
            SystemText.ShowNoneSystemText(NothingMore, null);
            HideSelf();
        }
        else
            Draw(more, level);
    }

    public override void OnRefresh(Args? showParams) => OnOpen(showParams);

    void Draw(int more, int level)
    {
        var own = ObjectManager.mRole?.VipLevel ?? 0;
        Child("NoVip").SetActive(own == 0);
        Child("CurVip").SetActive(own > 0);
        if (own > 0)
            BindIcon(uiComBind!.Get<UIImage>("CurVip"), $"Icon_VIP_{own}");
        BindIcon(uiComBind!.Get<UIImage>("Vip"), $"Icon_VIP_{Math.Max(level, 1)}");
        uiComBind.Get<Text>("CurTip")!.text = Worth((int)VipRightData.GetVipRightTimes(curVipType));
        uiComBind.Get<Text>("VipTip")!.text = Worth(more);
        uiComBind.Get<Text>("MainTip")!.text = Say(curVipType switch { VipRightType.vip_guild_donate_num => "639", VipRightType.Null => "679", _ => "538" }, level);
    }

    string Worth(int times) => curVipType switch { VipRightType.vip_guild_donate_num => Say("638", times), VipRightType.Null => "", _ => Say("540", times) };
    static string Say(string text, int number) => GetString(text, StringType.CommonLocal, [number]);
}
