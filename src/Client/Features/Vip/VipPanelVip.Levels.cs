/*
 * Draws what a VIP sees: experience, time left, the list of levels and the rights of one of them.
 * Draw calls DrawLevels only while CheckVip is true, and the methods here rely on that when they
 * use Role without a null check. Draw also destroys the countdown first, so each redraw starts it
 * afresh from the end time.
 */
namespace Vela.Client;

public sealed partial class VipPanelVip // for VIPs: how far they are, and what each level has
{
    const string Timer = "VipTimer";
    const int GoldForOne = 100;

    TitlePicture _levelTitle = null!;
    /// <summary>0 for the own one.</summary>
    int _level;

    void InitLevels()
    {
        _levelTitle = new(Child("root_VipTitle2").transform);
        BindButton(Child<Button>("btn_Recharge"), static () => UIManager.CreatePanel<VipPanel>(true, [VipPanelScript.Recharge]));
        BindButton(Child<Button>("btn_Renew"), static () => UIManager.CreatePanel<VipReNewPanel>(true));
    }

    void DrawLevels()
    {
        // The role may have become a VIP while the cards were on show, with an effect still there
        // or on its way.
        HideCardEffect();
        DrawExperience();
        CountDown();
        // A tapped level wins; otherwise the own one, but at least 1, as the rows start there.
        // Level 4 gives 4, and the list starts from index 3.
        var shown = _level > 0 ? _level : Math.Max(Role!.VipLevel, 1);
        Child<LoopList>("scroll_VipLvs").Show(VipRuleData.All, (VipLvItem row, VipRuleTpl level) =>
        {
            row.Open([new VipLvParam(level) { onClick = Choose }]);
            row.IsSelect = level.ID == shown;
        }, of: Role!.VipLevel, from: shown - 1);
        Write("txt_ShownLv", Local("251", shown));
        Write("txt_VipTitle2", ShowTitle(_levelTitle, VipRuleData.GetTpl((byte)shown)?.TitleId ?? 0));
        ShowRights("scroll_VipCardRight2", shown, PrivilegeParam.OfLevel(shown));
    }

    void Choose(VipLvItem item)
    {
        _level = item.data!.vipLevel;
        Draw();
    }

    void DrawExperience()
    {
        var (level, exp) = (Role!.VipLevel, Role.vipExp);
        var most = VipRuleData.GetTpl((byte)level)?.NeedExp ?? 0;
        Write("txt_VipLv", level.ToString());
        Write("txt_VipExp", $"{(int)exp}/{most}");
        Child<UISlider>("slider_VipExp").value = most == 0 ? 1 : Math.Clamp(exp / most, 0, 1);
        // With 50 needed and 12.5 reached, 37.5 are missing, which makes 3750.
        Write("txt_LvTip", level < VipRuleData.GetMaxLv()
            ? Local("1503", (int)Math.Ceiling((most - (double)exp) * GoldForOne), level + 1) : Local("606"));
    }

    void CountDown()
    {
        var end = Role!.eventTimerRecordData.GetItem(CRoleObject.VipTimer)!.endTime;
        // An end of 0 means VIP time that doesn't run out: nothing to renew and no countdown.
        Show("btn_Renew", end != 0 && !Config.mbVerifyVersion);
        if (end == 0)
            Write("txt_LeftTime", Local("605"));
        else
            TimerManager.AddTimerCount(Timer, UtilTools.GetRemainingTime(end), (seconds, _) =>
            {
                if (seconds > 0)
                    Write("txt_LeftTime", Local("602", UtilTools.ConvertSecsToTwoParts(seconds)));
                else
                    DrawSoon(Draw); // the server's word may take a moment
            });
    }
}
