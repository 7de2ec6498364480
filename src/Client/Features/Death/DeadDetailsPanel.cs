using System.Globalization;

namespace Vela.Client;

/// <summary>Which players have won against the role lately, the last one first. A name leads to its player.</summary>
public class DeadDetailsPanel : PanelLogic
{
    const string RowPool = "Prefab_DeadDetailItem", NameColor = TextColors.Killer;

    LoopList _rows = null!;
    SceneObject _row = null!, _nobody = null!;
    List<DeadDetailInfo> list = [];

    public override void OnInit()
    {
        (_rows, _row, _nobody) = (Child<LoopList>("UIScroll"), Child("DetailItem"), Child("Nobody"));
        BindButton(Child<Button>("Btn_close"), HideSelf);
    }

    public override void OnOpen(Args? showParams)
    {
        base.OnOpen(showParams);
        _nobody.SetActive(false);
        MessageHandler.OnLogicRequestDeadInfo();
    }

    public override void OnRefresh(Args? showParams)
    {
        if (showParams is not [List<DeadDetailInfo> killings])
            return;
        list = [.. killings.AsEnumerable().Reverse()]; // the server tells the oldest first
        _nobody.SetActive(list.Count == 0);
        LoopScrollManager.Start(_rows, list.Count, ShowRow, static (item, _) => AssetManager.Despawn(item.sceneObject), _ => AssetManager.Spawn(RowPool, _row));
    }

    void ShowRow(SceneObject item, int index, bool refresh)
    {
        if (index >= list.Count || item.Get<UICommonBind>()?.Get<TextPic>("Txt1") is not { } line)
            return;
        line.onHrefClick.Clear();
        line.onHrefClick.Add(ChatModule.OnClickUrl);
        line.text = Describe(list[index]);
    }

    internal static string Describe(DeadDetailInfo killing)
    {
        var time = DateTimeOffset.FromUnixTimeSeconds(killing.deadTime).LocalDateTime;
        var name = ChatModule.Plain(killing.name);
        var link = new ChatUrl(ChatUrl.UrlType.Name, "", name,
            ChatModule.GenerateUrl([(int)ChatUrl.UrlType.Name, name, killing.level, killing.vipLevel, killing.sex, killing.job, ChatModule.Plain(killing.guildName)]), NameColor);
        return GetString("205", StringType.CommonLocal,
        [
            UtilTools.ConvertMoment(time),
            link.Format(), GetString(killing.deadScene, StringType.SceneName), killing.x, killing.z,
        ]);
    }

    protected override void OnLeave()
    {
        LoopScrollManager.Clear(_rows);
        list = [];
        ObjectManager.mRole?.HideDeadDetailTip();
    }
}
