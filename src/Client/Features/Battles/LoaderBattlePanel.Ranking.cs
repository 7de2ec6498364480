/*
 * Runs the guild ranking window of the panel. A click shows it and sends a query through
 * RankManager, and the answer arrives later in RefreshRank, which fills the role's own line and up
 * to ten rows. The rows come from a pool and RankItemList remembers them, so GiveBackRows has to
 * run before new ones are taken and when the window closes. InitRanking must come first, since it
 * finds the parts that all this writes to.
 */
namespace Vela.Client;

public sealed partial class LoaderBattlePanel // the guilds whose members give most
{
    const int Asked = 1, MostRows = 10;

    readonly List<SceneObject> RankItemList = [];
    List<Dictionary<string, string>> data = [];
    RankInfo? CurrentRankInfo;
    UICommonBind RankInterface = null!, MyRank = null!;
    SceneObject RankItem = null!, Content = null!, Nopart = null!;

    void InitRanking()
    {
        RankInterface = Child<UICommonBind>("RankingInterface");
        MyRank = RankInterface.Get<UICommonBind>("MyRank")!;
        (RankItem, Content, Nopart) = (RankInterface.Get<SceneObject>("RankItem")!, RankInterface.Get<UIScroll>("Scroll")!.content!.sceneObject, RankInterface.Get<SceneObject>("NoImg")!);
        BindButton(Child<Button>("Btn_rank"), OnRankBtnClick);
        BindButton(RankInterface.Get<Button>("BG"), HideRankInterface);
    }

    void OnRankBtnClick()
    {
        RankInterface.sceneObject.SetActive(ObjectManager.mRole?.IsJionGuild() == true);
        CurrentRankInfo = RankInfoData.GetTpl(GameConfigManager.GetStrVal("GuildDevoteRank"));
        if (CurrentRankInfo is { } ranking)
            RankManager.QueryRankProp(Asked, ranking.RankName, ranking.Index + 1, ranking.Count, RefreshRank);
    }

    void RefreshRank(ValueList args, int row, int col, int index, int start)
    {
        if (!this.IsAlive() || ObjectManager.mRole is not { } role)
            return; // the player has left meanwhile
        data = RankManager.OnRankCallBack(args, row, col, index, start);
        // FindIndex gives -1 when the role's guild isn't among the rows. Its line is then made up
        // with "---", and own + 1 passes rank 0, which RankSelfInfo writes as the text 607. At
        // index 3 the rank is 4.
        var own = data.FindIndex(guild => guild.GetValueOrDefault("guild_name") == role.mstrGuildName);
        RankSelfInfo(MyRank, own >= 0 ? data[own] : new() { ["guild_name"] = role.mstrGuildName, ["guild_devote"] = "---" }, own + 1);
        Nopart.SetActive(data.Count == 0);
        RefreshRankList(data.Count);
    }

    static void RankSelfInfo(UICommonBind parts, Dictionary<string, string> guild, int rank)
    {
        parts.Write("RankID", rank > 0 ? rank.ToString() : Local("607"));
        parts.Write("GuildName", guild.GetValueOrDefault("guild_name", ""));
        parts.Write("Donate", guild.GetValueOrDefault("guild_devote", ""));
    }

    void RefreshRankList(int count)
    {
        // An answer may come while rows of an earlier one still hang here; without this they would
        // stand twice.
        GiveBackRows();
        // With 25 guilds 10 rows are made, with 3 only 3. The own line searches all the data, so
        // its rank may lie beyond 10.
        for (var i = 0; i < Math.Min(count, MostRows); i++)
        {
            var row = PoolManagerUtils.PopPrefab(PoolManagerUtils.PoolKey.Prefab_RankGuildDevoteItem, RankItem)!;
            row.transform.AttachTo(Content.transform);
            row.SetActive(true);
            RankItemList.Add(row);
            RankSelfInfo(row.Get<UICommonBind>()!, data[i], i + 1);
        }
    }

    void GiveBackRows()
    {
        foreach (var row in RankItemList)
            PoolManagerUtils.PushPrefab(PoolManagerUtils.PoolKey.Prefab_RankGuildDevoteItem, row);
        RankItemList.Clear();
    }

    void HideRankInterface()
    {
        GiveBackRows();
        RankInterface.sceneObject.SetActive(false);
    }
}
