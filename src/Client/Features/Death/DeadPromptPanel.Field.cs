using static Vela.Client.MoneyRecordData.CapitalType;
using static Vela.Client.TextManager;

namespace Vela.Client;

public partial class DeadPromptPanel // the choices of ordinary scenes
{
    UIButton btnPublicBack = null!, btnPublicMRevive = null!;
    UIText lblPublicCountDown = null!;
    int _cost;

    void InitField(UICommonBind part)
    {
        btnPublicBack = part.Get<UIButton>("Btn_return")!;
        btnPublicMRevive = part.Get<UIButton>("Btn_MRevive")!;
        lblPublicCountDown = part.Get<UIText>("Txt_time")!;
        if (GameConfigManager.GetStrVal("SpecialReviveCost").Split(':') is [_, var amount] && int.TryParse(amount, out var cost))
            _cost = cost;
        part.Get<UIText>("Txt_cost")!.text = _cost.ToString();
        BindButton(btnPublicMRevive, ReviveForMoney);
    }

    static string Text(string key, object about) => GetString(key, StringType.CommonLocal, [about]);

    void ShowPublicSceneDead(string killer, int killerKind)
    {
        lblDesc.text = killerKind == ByPlayer ? Text("225", killer) : Text("256", GetString(killer, StringType.NpcName));
        btnPublicMRevive.sceneObject.SetActive(true);
        btnPublicBack.interactable = false;
        BindButton(btnPublicBack, static () => Ask(ReviveRule.NEARBY_REVIVE));
        CountDown(GameConfigManager.GetIntVal("PublicReviveTime"), () =>
        {
            btnPublicBack.interactable = true;
            Ask(ReviveRule.NEARBY_REVIVE);
        });
        if (ObjectManager.mRole is { CanAutoRevive: true })
            ReviveForMoney();
    }

    /// <summary>Another player's skill would bring the role back at once.</summary>
    void ShowSkillDead(string skill)
    {
        lblDesc.text = Text("232", skill);
        btnPublicMRevive.sceneObject.SetActive(false);
        btnPublicBack.interactable = true;
        BindButton(btnPublicBack, static () =>
        {
            TimerManager.Destroy(ReviveTimer);
            Ask(ReviveRule.SKILL_REVIVE);
        });
        CountDown(GameConfigManager.GetIntVal("BattleReviveTime"), static () => Ask(ReviveRule.SKILL_REVIVE));
    }

    void CountDown(int seconds, Action ended)
    {
        lblPublicCountDown.sceneObject.SetActive(seconds > 0);
        TimerManager.Destroy(ReviveTimer);
        if (seconds > 0)
            TimerManager.AddTimerCount(ReviveTimer, seconds, (left, _) =>
            {
                if (!this.IsAlive())
                    return;
                lblPublicCountDown.text = Text("226", left);
                if (left > 0)
                    return;
                TimerManager.Destroy(ReviveTimer);
                lblPublicCountDown.sceneObject.SetActive(false);
                ended();
            });
    }

    /// <summary>Bound gold goes first.</summary>
    void ReviveForMoney()
    {
        if (ObjectManager.mRole?.moneyData is not { } purse)
            return;
        if (purse.GetMoneyValueByType((int)CAPITAL_BIND_GOLD) >= _cost || purse.GetMoneyValueByType((int)CAPITAL_GOLD) >= _cost)
            Ask(ReviveRule.GOLD_LOCAL_REVIVE);
        else
            SystemText.ShowNoneSystemText("305", 2);
    }
}
