/*
 * Tests what the server keeps of gifts, draws and investments, and what it reckons for a role that
 * was away. The first test takes one of nearly everything, writes the records and properties down
 * as text, restarts the server and compares the texts. The second moves the world's clock ahead
 * between visits and reads the report that the returning client gets. Both look at Ann alone, and
 * she has to join again before her state or messages can be read.
 */
using static Vela.Client.CustomHeader;

namespace Vela.Server.Tests;

public partial class GameTests // gifts, draws and investments
{
    /// <summary>
    /// A record added here must also get a row from the requests of the test below, which demands
    /// that none of them is empty.
    /// </summary>
    static readonly string[] GiftRecords =
    [
        "front_pay_award_record", "gold_investment_rec", "vip_investment_rec", "month_investment_rec", "sign_in_rec", "lucky_draw_rec", "seven_day_login_rec", "online_gift_rec", "level_up_gift_rec",
        "level_reward_rec", "missed_rec", "pay_rec", "event_timer_rec",
    ];
    static readonly string[] GiftProperties = ["FreeTime", "BlessExp", "GoldInvestmentLv", "MonthInvestmentDays", "VipInvestmentDays", "FillCheckTimes", "OfflineTotalTime", "VipHighLevel", "LoginDays"];

    [Test]
    public void WhatWasTakenOrPaidOutlastsARestart()
    {
        var ann = Play("Ann");
        foreach (var line in (string[])["level 16", "money 1 5000", "vip 2 0", "pay gold600", "played 5"])
            _server.World.Console.Run(line, Find("Ann"));
        // Each request gets a Run of its own, so a later one meets what the earlier ones have
        // left: the investments, for example, are sent as 1 first and as 2 afterwards.
        foreach (var (what, args) in (ReadOnlySpan<(CustomHeader, Args)>)
        [
            (CLIENT_CUSTOMMSG_SIGN_IN, [1, 0, _server.World.Date.Day]), (CLIENT_CUSTOMMSG_SEVEN_DAY_LOGIN, [0, 1]), (CLIENT_CUSTOMMSG_ONLINE_GIFT, [1, 1]), (CLIENT_CUSTOMMSG_LEVEL_UP_GIFT, [0, 3]),
            (CLIENT_CUSTOMMSG_LEVEL_UP_GIFT, [1, 1]), (CLIENT_CUSTOMMSG_MONTH_INVESTMENT, [1]), (CLIENT_CUSTOMMSG_MONTH_INVESTMENT, [2, 1]), (CLIENT_CUSTOMMSG_VIP_INVESTMENT, [1]), (CLIENT_CUSTOMMSG_VIP_INVESTMENT, [2, 1]),
            (CLIENT_CUSTOMMSG_GOLD_INVESTMENT, [1, 2]), (CLIENT_CUSTOMMSG_GOLD_INVESTMENT, [2, 1]), (CLIENT_CUSTOMMSG_LUCKY_DRAW, [2, 1]), (CLIENT_CUSTOMMSG_BLESS, [1]), (CLIENT_CUSTOMMSG_COMMERCE, [4, 1]),
            (CLIENT_CUSTOMMSG_COMPENSATE_REWARD, [5, 1]),
        ])
        {
            ann.Send(what, [.. args]);
            Run();
        }
        // Every cell is read by its own type. Floats become empty text and so are not compared,
        // while their place between the commas stays.
        string Cells(GameTable table, int row) => string.Join(',', Enumerable.Range(0, table.GetRow(row)!.GetCount()).Select(column => table.GetRow(row)!.GetType(column) switch
        {
            VarType.VT_STRING => table.GetRow(row)!.GetString(column, ""),
            VarType.VT_INT64 => table.GetRow(row)!.GetInt64(column, 0).ToString(),
            VarType.VT_F32 => "",
            _ => table.GetRow(row)!.GetInt32(column, 0).ToString(),
        }));
        string[] State() =>
        [
            .. GiftRecords.Select(name => Find("Ann").Record(name) is var table ? $"{name} {string.Join(' ', Enumerable.Range(0, table.GetRowCount()).Select(row => Cells(table, row)))}" : ""),
            .. GiftProperties.Select(name => $"{name} {(name == "FreeTime" ? Find("Ann").Object.Long(name) : Find("Ann").Object.Int(name))}"), $"gold {Find("Ann").Money(MoneyRecordData.CapitalType.CAPITAL_GOLD)}",
        ];
        var before = State();
        // The records come first in the state, hence Take. One without rows is written as its name
        // and a space, which is what this looks for; otherwise two empty records would count as
        // kept.
        Assert.That(before.Take(GiftRecords.Length), Has.None.EndsWith(" "), "each of them has brought something");
        StopServer();
        StartServer();
        Play("Ann");
        Assert.That(State(), Is.EqualTo(before));
    }

    [Test]
    public void WhoComesBackHearsWhatTheRoleHasEarnedAndMissed()
    {
        Play("Ann");
        _server.World.Console.Run("level 12", Find("Ann"));
        Run();
        Args[] ComeBackAfter(float hours)
        {
            _clients[0].Dispose();
            // Without clearing the list the next call would dispose of the old client again, as it
            // takes the first one.
            _clients.Clear();
            Run();
            // The clock only moves forward and adds up over the calls: a quarter of an hour is 900
            // seconds, three quarters are 2700 more.
            _server.World.SecondsAhead += (int)(hours * 3600);
            var ann = Play("Ann");
            Run(5);
            return ann.TakeCustoms();
        }
        Args Report(Args[] told) => told.Single(static message => message is [(int)CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO, ..]);
        Assert.That(ComeBackAfter(.25f), Has.None.Matches<Args>(static message => message is [(int)CallbackDefine.SERVER_CUSTOMMSG_OFFLINE_INFO, ..]), "not worth a report");
        // The 15 minutes that brought no report are not lost: with the 45 of this absence they
        // make the 60 that come first.
        Assert.That(string.Join(' ', Report(ComeBackAfter(.75f)).Skip(1).Take(6)), Is.EqualTo("60 0 12 12 660 2"), "both absences: minutes, levels, experience and things");
        var nextDay = ComeBackAfter(24);
        // A day counts eight hours at most. One is used up already, which leaves seven, and with
        // the hour after midnight that makes 480 minutes out of 1440 spent away.
        Assert.That(Report(nextDay)[1], Is.EqualTo(8 * 60), "seven hours were left of the day, and one has come since midnight");
        Assert.That(nextDay, Has.Some.Matches<Args>(static message => message is [(int)CallbackDefine.SERVER_CUSTOMMSG_COMPENSATE_REWARD, 0, ..]));
    }
}
