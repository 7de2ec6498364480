namespace Vela.Client;

/// <summary>
/// Short notices, one after the other, each with a button that leads on. Opened with <see cref="FastNoticeKind"/>s it shows
/// those, and without any it looks for what the role is to be reminded of.
/// </summary>
public class FastBuyPanel : PanelLogic
{
    const int LeastRest = 1; // minutes

    Text txt_Title = null!, txt_Content = null!, txt_Confirm = null!;
    UIImage img_Icon = null!;
    readonly Queue<FastBuyParam> noticeParams = [];
    FastBuyParam? curShowParam;

    public override void OnInit()
    {
        base.OnInit();
        (txt_Title, txt_Content, txt_Confirm) = (Child<Text>("title"), Child<Text>("txt_Content"), Child<Text>("txt_Confirm"));
        img_Icon = Child<UIImage>("img_Icon");
        BindButton(Child<Button>("btn_Close"), ShowNext);
        BindButton(Child<Button>("btn_Confirm"), OnConfirm);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        if (showParams is { Length: > 0 })
            Add(showParams);
        else if (noticeParams.Count == 0)
            TemplateManager.GetTemplateData<FastNoticeData>()?.Visit(notice =>
            {
                if (IsDue(notice))
                    noticeParams.Enqueue(new(notice));
            });
        if (GameSceneManager.bInCrossScene())
            HideSelf(); // until the next time
        else
            ShowNext();
    }

    /// <summary>Further ones wait until those before them were read.</summary>
    public override void OnRefresh(Args? showParams) => Add(showParams ?? []);

    void Add(Args kinds)
    {
        foreach (var kind in kinds)
            if (kind is not null && FastNoticeData.GetTpl((int)kind) is { } notice)
                noticeParams.Enqueue(new(notice));
    }

    public static bool HasDueNotices => TemplateManager.GetTemplateData<FastNoticeData>()?.Query(IsDue) is not null;

    static bool IsDue(FastNoticeTpl notice) => Role is { } role && (FastNoticeKind)notice.ID switch
    {
        FastNoticeKind.Offline => MessageHandler.IsActivityReturn,
        FastNoticeKind.Vip => role.vipMaxLevel > 0 && !role.CheckVip(),
        FastNoticeKind.AFK => role.offlineTotalTime < LeastRest && role.CheckFuncActivity(CRoleObject.AFMFunction.AFM_OFFLINE_WORK, showTip: false),
        _ => false,
    };

    void ShowNext()
    {
        if (!noticeParams.TryDequeue(out curShowParam))
        {
            HideSelf();
            return;
        }
        txt_Title.text = curShowParam.title;
        txt_Content.text = curShowParam.content;
        txt_Confirm.text = curShowParam.btnContent;
        BindIcon(img_Icon, curShowParam.icon);
    }

    void OnConfirm()
    {
        var notice = curShowParam;
        if (notice?.id == (int)FastNoticeKind.Offline)
            ShowNext();
        else
            HideSelf(); // what still waits comes the next time
        if (notice is not null && TemplateManager.GetTemplateData<FuncRecData>()?.GetTemplate(notice.funcRec.ToString()) is { } link)
            Role?.GoToEvent(link, [notice.param]);
    }
}

public partial class CRoleObject
{
    /// <summary>By then the server has said what there is to remind of.</summary>
    partial void OnFirstHandler() => TimerManager.AddDelayTimer("FirstNotices", 8, static _ =>
    {
        if (FastBuyPanel.HasDueNotices)
            Notices.Show<FastBuyPanel>(NoticeKind.ForSale);
    });
}
