/*
 * Draws one city of the guild battle and offers what can be done there. The public Draw gathers
 * what the card needs into a Shown value and stops if it equals the last one; otherwise the
 * private Draw fills the labels, and DrawButton picks text and action. OnOpen has to come first,
 * as it sets the city and the panel that the button uses.
 */
namespace Vela.Client;

/// <summary>A city in <see cref="UnionBattlePanel"/>. Opened with its number and the panel.</summary>
public sealed class UnionBattleCity : SubPanelLogic
{
    /// <summary>All that the card shows. The server tells it every second, and it is seldom new.</summary>
    readonly record struct Shown(GuildPlunderState State, string Owner, string First, int FirstPrice, string Second, int SecondPrice, int Own, BattleState? Fight);

    const string GuessingPanel = nameof(GuessingPanel);

    Button _button = null!;
    UnionBattlePanel? _panel;
    int _city;
    /// <summary>
    /// Null after OnOpen, so that the next Draw isn't skipped.
    /// </summary>
    Shown? _shown;

    public override void OnInit()
    {
        base.OnInit();
        _button = Child<Button>("Btn_Bindding");
    }

    public override void OnOpen(Args? args)
    {
        base.OnOpen(args);
        if (args is not [int city, UnionBattlePanel panel])
            return;
        (_city, _panel, _shown) = (city, panel, null);
        BindRawImage(Child<UIRawImage>("RawImage"), $"UnionBattle{city}");
        Write("Tex_Name1", Local($"CityName{city}"));
        // A city's own note is used where one exists, otherwise the common one; both get the
        // city's guild funds, 0 without a row.
        Write("Tex_Note", Local(HasString($"CityNote{city}", StringType.CommonLocal) ? $"CityNote{city}" : "CityNote", PlunderCityData.GetTpl(city)?.GuildCapital ?? 0));
    }

    public void Draw(CRoleObject role)
    {
        // Until the role knows the city, the card stays as it is.
        if (!role.guildBattleAreaDic.TryGetValue(_city, out var city))
            return;
        var state = role.guildBattleState;
        // While guilds bid, what is left of the last fight says nothing.
        var fight = state == GuildPlunderState.GUILD_PLUNDER_STATE_AUCTION ? null : role.guildBattleFightList.FindLast(fight => fight.id == _city);
        var now = new Shown(state, city.ownGuild, city.firstName, city.firstPrice, city.secondName, city.secondPrice, role.GuildBidFor(_city), fight?.battleState);
        // A record struct compares field by field, so equal values mean an unchanged card.
        if (now == _shown)
            return;
        _shown = now;
        Draw(now);
    }

    void Draw(Shown now)
    {
        var isAuction = now.State == GuildPlunderState.GUILD_PLUNDER_STATE_AUCTION;
        var isClosed = now.State == GuildPlunderState.GUILD_PLUNDER_STATE_CLOSE;
        var isEmpty = now is { First: "", Second: "", Owner: "" };
        Show("Img_Info", isAuction);
        Show("Note", !isAuction);
        Show("Img_limitbg", !isAuction && isEmpty);
        Write("Tex_limit", Local(isAuction ? $"CityApplyLimit{_city}" : "NoBattle"));
        Show("Img_Occupy", now.Owner.Length > 0);
        Write("Tex_Occupy", Local("CityOwnCity", now.Owner));
        // The two names show while guilds bid, and otherwise when somebody is known, except in a
        // closed battle with an owner: then the owner is shown without them.
        Show("Img_UnionName", isAuction || !isEmpty && (now.Owner.Length == 0 || !isClosed));
        Write("Tex_UnionName1", now.First);
        Write("Tex_UnionName2", now.Second);
        if (isAuction)
        {
            Write("Tex_FirstPrice", Price(now.FirstPrice, "44"));
            Write("Tex_SecondPrice", Price(now.SecondPrice, "44"));
            Write("Tex_MyGuildPrice", Price(now.Own, "CityNoAuction"));
        }
        DrawButton(now, isEmpty);
    }

    /// <summary>
    /// A price of 0 counts as no bid and gets the text instead.
    /// </summary>
    static string Price(int price, string none) => price == 0 ? Local(none) : price.ToString();

    void DrawButton(Shown now, bool isEmpty)
    {
        // The order decides. A fight under way comes before guessing, and guessing before any
        // other fight, so a city whose fight is over can still offer guesses in the GUESS state.
        // GuildBattleFinish has a text but no action, which shows the button and disables it.
        var (text, action) = now switch
        {
            { Fight: BattleState.BATTLE_STATE_START or BattleState.BATTLE_STATE_PREPARE or BattleState.BATTLE_STATE_COUNTDOWN } => ("GuildBattleJoin", () => MessageHandler.OnLogicJoinGuildBattle(_city)),
            { State: GuildPlunderState.GUILD_PLUNDER_STATE_GUESS } when !isEmpty && UiPanelData.GetTpl(GuessingPanel) is not null => ("GuessDesc", () => _panel.Alive()?.OpenGuess(_city)),
            { Fight: not null } => ("GuildBattleFinish", null),
            { State: GuildPlunderState.GUILD_PLUNDER_STATE_AUCTION } => ("AuctionDesc", () => _panel.Alive()?.OpenBids(_city)),
            _ => ("", (Action?)null),
        };
        _button.sceneObject.SetActive(text.Length > 0);
        if (text.Length == 0)
            return;
        Write("Tex_Bindding", Local(text));
        _button.interactable = action is not null;
        BindButton(_button, action);
    }
}
