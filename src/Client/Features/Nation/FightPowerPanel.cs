namespace Vela.Client;

/// <summary>The ranking by power, for a king who looks for somebody: opened with the ranking's name and the office, each row can be chosen for that.</summary>
public sealed class FightPowerPanel : RankPanel
{
    ENationOfficialType _post;

    public override void OnRefresh(Args? showParams)
    {
        _post = showParams is [_, { } post] ? (ENationOfficialType)Convert.ToInt32(post) : ENationOfficialType.NATION_OFFICIAL_None;
        base.OnRefresh(showParams);
    }

    protected override void FreshRankItemsCallBack(SceneObject row, int index, bool refresh)
    {
        base.FreshRankItemsCallBack(row, index, refresh);
        var name = data.ElementAtOrDefault(index)?.GetValueOrDefault("player_name") ?? "";
        row.FindChild("MyHeadInfo")!.SetActive(_post != ENationOfficialType.NATION_OFFICIAL_None);
        var choose = row.FindChild<Button>("MyHeadInfo/BtnFriend")!;
        choose.sceneObject.FindChild<Text>("Text")!.text = "Select";
        BindButton(choose, () =>
        {
            var post = _post;
            SystemPrompt.ShowMsgBox("SystemPrompt_UI00031", Local("FightPowerRankPanel_Appoint", name, Role?.GetOfficialName(post) ?? ""), PromptType.Style.CANCEL_OK,
                _ => MessageHandler.OnLogicAppoint(name, (int)post), sureText: "573");
            HideSelf();
        });
    }
}
