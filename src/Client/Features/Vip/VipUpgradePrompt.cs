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
        BindButton(Child<Button>("BtnOneKey"), static () => UIManager.CreatePanel<VipPanel>(true));
        foreach (var name in (ReadOnlySpan<string>)["BtnBuy", "Close", "CloseBtn"])
            BindButton(Child<Button>(name), HideSelf);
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
        var own = Role?.VipLevel ?? 0;
        Show("NoVip", own == 0);
        Show("CurVip", own > 0);
        if (own > 0)
            BindIcon(Child<UIImage>("CurVip"), $"Icon_VIP_{own}");
        BindIcon(Child<UIImage>("Vip"), $"Icon_VIP_{Math.Max(level, 1)}");
        Write("CurTip", Worth((int)VipRightData.GetVipRightTimes(curVipType)));
        Write("VipTip", Worth(more));
        Write("MainTip", Local(curVipType switch { VipRightType.vip_guild_donate_num => "639", VipRightType.Null => "679", _ => "538" }, level));
    }

    string Worth(int times) => curVipType switch { VipRightType.vip_guild_donate_num => Local("638", times), VipRightType.Null => "", _ => Local("540", times) };
}
