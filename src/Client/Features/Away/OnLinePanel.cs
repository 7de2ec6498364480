using Vela.Client.Core;
using static Vela.Client.TextManager;

namespace Vela.Client;

/// <summary>What the role has earned while nobody played it: <see cref="CRoleObject.offlineInfo"/>.</summary>
public sealed class OnLinePanel : PanelLogic
{
    readonly RewardCells mAwardItems = new();

    public override void OnInit()
    {
        base.OnInit();
        BindButton(uiComBind!.Get<Button>("Btn_sure"), HideSelf);
        BindButton(uiComBind.Get<Button>("Btn_set"), () =>
        {
            HideSelf();
            UIManager.CreatePanel<OfflinePanel>();
        });
    }

    public override void OnOpen(Args? showParams) => Draw();
    public override void OnRefresh(Args? showParams) => Draw();

    void Draw()
    {
        if (ObjectManager.mRole?.offlineInfo is not { } report)
            return;
        void Write(string child, string text) => uiComBind!.Get<Text>(child)!.text = text;
        Write("Time", OfflinePanel.HoursAndMinutes(report.time));
        Write("Exp", UtilTools.ConvertNumber(report.exp));
        Write("Txt_now", report.lv.ToString());
        Write("Txt_next", report.curlv.ToString());
        Write("Txt_auto", GetString("OnLine", StringType.CommonLocal, [report.totalNum, report.sellNum]));
        mAwardItems.Clear();
        foreach (var reward in report.rewardList)
            if (reward.itemInfo is not null)
                mAwardItems.Add(reward, uiComBind!.Get<UIRect>("UIScroll")!, named: false);
    }

    protected override void OnLeave() => mAwardItems.Clear();
}

public partial class CRoleObject
{
    /// <summary>The last report; an empty one before that.</summary>
    public MessageDefine.OfflineInfo offlineInfo { get; private set; } = new();

    internal void OnMsgActivityOffline(ValueList args, int index)
    {
        var report = new ValueReader(args, index);
        offlineInfo = new() { time = report.Int() };
        report.Int(); // of no use
        (offlineInfo.lv, offlineInfo.curlv, offlineInfo.exp, offlineInfo.totalNum, offlineInfo.sellNum) = (report.Int(), report.Int(), report.Long(), report.Int(), report.Int());
        offlineInfo.rewardList = [.. report.Rows(offlineInfo.sellNum, Thing), .. report.Rows(Thing)];
        UIManager.CreatePanel<OnLinePanel>();

        // Of gear the number is its colour.
        static PackDataViewBaseItem Thing(ValueReader thing) =>
            (thing.Text(), thing.Int()) is var (id, number) && UtilsItem.GetItemInfo(id, number) is var info ? new() { itemInfo = info, expNumber = info?.IsEquip == true ? 1 : number } : new();
    }
}

public static partial class MessageHandler
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO)]
    static void OnMsgActivityOffline(int id, ValueList args, object? context) => ObjectManager.mRole?.OnMsgActivityOffline(args, 0);
}
