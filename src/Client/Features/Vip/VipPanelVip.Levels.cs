using Vela.Client.Core;
using static Vela.Client.TextManager;

namespace Vela.Client;

public sealed partial class VipPanelVip // for VIPs: how far they are, and what each level has
{
    const string Pool = "prefab_VipLvItem", Timer = "VipTimer", LevelProperty = "VipLevel", ExpProperty = "VipExp";
    const int ShownLevels = 5;

    readonly List<VipLvItem> vipItems = [];
    TitlePicture? _levelTitle;
    int maxVipExp;

    void InitLevels()
    {
        _levelTitle = new(Child("root_VipTitle2").transform);
        BindButton(_names.Get<Button>("btn_Recharge"), static () => UIManager.CreatePanel<VipPanel>(true, [VipPanelScript.Recharge]));
        BindButton(_names.Get<Button>("btn_Renew"), static () => UIManager.CreatePanel<VipReNewPanel>(true));
    }

    void ShowVipPage()
    {
        BindPropManager.BindProp(role, LevelProperty, OnVipLvChanged, FirstCall: true);
        BindPropManager.BindProp(role, ExpProperty, OnVipExpChanged, FirstCall: true);
        ShowTimeLeft();
    }

    void OnVipLvChanged(IGameSceneObject? changed)
    {
        ShowVipExpInfo();
        ShowVipItems();
    }

    void OnVipExpChanged(IGameSceneObject? changed) => ShowVipExpInfo();

    void ShowVipExpInfo()
    {
        if (role is null)
            return;
        var (level, exp) = (role.VipLevel, role.vipExp);
        maxVipExp = VipRuleData.GetTpl((byte)level)?.NeedExp ?? maxVipExp;
        Text("txt_VipLv").text = level.ToString();
        Text("txt_VipExp").text = $"{(int)exp}/{maxVipExp}";
        _names.Get<UISlider>("slider_VipExp")!.value = maxVipExp == 0 ? 1 : Math.Clamp(exp, 0, maxVipExp) / maxVipExp;
        const int goldForOne = 100;
        Text("txt_LvTip").text = level < VipRuleData.GetMaxLv()
            ? GetString("1503", StringType.CommonLocal, [(int)Math.Ceiling((maxVipExp - (double)exp) * goldForOne), level + 1]) : GetString("606", StringType.CommonLocal);
    }

    /// <summary>All levels, with the own one chosen.</summary>
    void ShowVipItems()
    {
        ClearLevels();
        var own = Math.Max(role?.VipLevel ?? 0, 1);
        var levels = VipRuleData.All;
        var list = _names.Get<UIScroll>("scroll_VipLvs")!;
        foreach (var level in levels)
            if (UIManager.LoadCommonUIs<VipLvItem>(Pool, Child("prefab_VipLvItem")) is { } item)
            {
                item.transform.AttachTo(list.content!);
                item.Open([new VipLvParam(level) { onClick = OnSelectedVipLvItem }]);
                vipItems.Add(item);
                if (level.ID == own)
                    OnSelectedVipLvItem(item);
            }
        list.verticalNormalizedPosition = levels.Length <= ShownLevels ? 1 : Math.Clamp(1 - (own - 1f) / (levels.Length - ShownLevels), 0, 1);
    }

    void OnSelectedVipLvItem(VipLvItem item)
    {
        curSelectedItem.Alive()?.IsSelect = false;
        (curSelectedItem, curSelectedVip) = (item, item.data);
        item.IsSelect = true;
        ShowVipLvInfo(item.data!);
    }

    void ShowVipLvInfo(VipLvParam level)
    {
        ShowVipTitle(_levelTitle!, level.titleID, Text("txt_VipTitle2"));
        Text("txt_ShownLv").text = GetString("251", StringType.CommonLocal, [level.vipLevel]);
        PrivilegeItem.Show(_names.Get<LoopList>("scroll_VipCardRight2")!, Child("prefab_VipRightItem"), PrivilegeParam.OfLevel(level.vipLevel));
    }

    void ShowTimeLeft()
    {
        TimerManager.Destroy(Timer);
        if (role?.eventTimerRecordData.GetItem(CRoleObject.VipTimer) is not { } timer)
            return;
        Child("btn_Renew").SetActive(timer.endTime != 0 && !Config.mbVerifyVersion);
        if (timer.endTime == 0)
            Text("txt_LeftTime").text = GetString("605", StringType.CommonLocal);
        else
            TimerManager.AddTimerCount(Timer, UtilTools.GetRemainingTime(timer.endTime), (seconds, _) =>
            {
                if (seconds > 0)
                    Text("txt_LeftTime").text = GetString("602", StringType.CommonLocal, [UtilTools.changeSecsToTimeDH(seconds)]);
                else
                    ShowPage(); // the server's word may take a moment
            });
    }

    void ClearLevels()
    {
        foreach (var item in vipItems)
            UIManager.RecycleCommonUI<VipLvItem>(Pool, item.Alive()?.sceneObject);
        vipItems.Clear();
        (curSelectedItem, curSelectedVip) = (null, null);
    }

    void LeaveLevels()
    {
        BindPropManager.UnBindProp(role, LevelProperty, OnVipLvChanged);
        BindPropManager.UnBindProp(role, ExpProperty, OnVipExpChanged);
        TimerManager.Destroy(Timer);
        _levelTitle?.Clear();
        LoopScrollManager.Clear(_names.Get<LoopList>("scroll_VipCardRight2"));
        ClearLevels();
    }
}
