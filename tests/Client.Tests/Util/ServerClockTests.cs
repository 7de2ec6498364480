/*
 * Checks the game's clock, which follows the server's time, and the texts, weekdays and opening
 * hours derived from it. A test first chooses the time zone with LiveIn where that matters, then a
 * stepped or real device clock, and then corrects the time through SetClock or CorrectLocalTime.
 * Zone and clock belong to the whole process, so Live puts both back after each test.
 */
namespace Vela.Client.Tests.Util;

public class ServerClockTests
{
    [TearDown]
    public void Live()
    {
        Clock.UseRealTime();
        LiveIn(null);
    }

    /// <summary>
    /// Null removes the variable and so brings back the machine's own zone. TimeZoneInfo keeps the
    /// local zone it has once read, so without clearing its cache the change would go unnoticed.
    /// </summary>
    static void LiveIn(string? zone)
    {
        Environment.SetEnvironmentVariable("TZ", zone);
        TimeZoneInfo.ClearCachedData();
    }

    /// <summary>The server's clock shows this local time.</summary>
    static void SetClock(string local) => UtilTools.CorrectLocalTime(new DateTimeOffset(DateTime.Parse(local)).ToUnixTimeSeconds(), 0);

    /// <summary>
    /// The text is read in the current zone, so LiveIn has to come before SetClock.
    /// </summary>
    [Test]
    public void TheGameCountsByTheServersTime()
    {
        const long ServerSeconds = 1_700_000_000;
        Clock.UseSteps(new DateTime(2001, 2, 3)); // a device that is decades behind
        var corrections = 0;
        UserDelegate.OnCallBack count = _ => corrections++;
        UtilTools.CorrectionTime.AppendCalls(count);
        UtilTools.CorrectLocalTime(ServerSeconds, pServerTicks: 5000);
        // Two seconds on the device move the server's seconds by 2 and its ticks from 5000 to
        // 7000, as ticks are milliseconds.
        Clock.Step(2);

        Assert.That((UtilTools.GetTotleSeconds(), UtilTools.GetSconds(), UtilTools.ServerNowTicks()), Is.EqualTo((ServerSeconds + 2, ServerSeconds + 2, 7000L)));
        Assert.That(UtilTools.GetLocalDataTime().ToUniversalTime(), Is.EqualTo(DateTimeOffset.FromUnixTimeSeconds(ServerSeconds + 2).UtcDateTime));
        Assert.That(UtilTools.GetGMTTime(), Is.EqualTo("Tue, 14 Nov 2023 22:13:22 GMT"));
        // The same server time again takes the clock back by the two seconds that had passed: a
        // correction replaces the time and does not add to it.
        UtilTools.CorrectLocalTime(ServerSeconds, pServerTicks: 0);
        Assert.That((UtilTools.GetTotleSeconds(), corrections), Is.EqualTo((ServerSeconds, 2)));
        // UnInit lets go of the subscribers, so the third correction is no longer counted.
        UtilTools.UnInit();
        UtilTools.CorrectLocalTime(ServerSeconds, pServerTicks: 0);
        Assert.That(corrections, Is.EqualTo(2));
    }

    /// <summary>Its own clock has gone on meanwhile: here by another time zone.</summary>
    [Test]
    public void ADeviceThatHasSleptAsksForTheTimeOnce()
    {
        Clock.UseRealTime(); // others may have left it in steps, which know no sleep
        LiveIn("Asia/Shanghai");
        SetClock("2030-01-01 12:00");
        var before = UtilTools.MayHaveSlept();
        LiveIn("Europe/London");
        // The order within the tuple matters: the first question after the change of zone answers
        // true and uses the answer up, so the second gives false.
        Assert.That((before, UtilTools.MayHaveSlept(), UtilTools.MayHaveSlept()), Is.EqualTo((false, true, false)));
    }

    [Test]
    public void WhatIsThereForAWhileStaysSoLongWhenTheDevicesClockIsSet()
    {
        Clock.UseRealTime();
        LiveIn("Europe/London");
        FastFunctionManager.SetFunctionOpenOrClose(FastFunctionManager.FunctionType.DINNER, 30);
        // The local clock jumps seven or eight hours ahead, depending on the season, and the
        // function must still be open.
        LiveIn("Asia/Shanghai");
        Assert.That(FastFunctionManager.GetFunctionActive(FastFunctionManager.FunctionType.DINNER));
        FastFunctionManager.Init();
    }

    [TestCase("Asia/Shanghai", 0, "08:00", "1970-01-01 8:00:00")] // the city's own noon was 5 minutes off once
    [TestCase("Europe/London", 1_705_320_000, "12:00", "2024-01-15 12:00:00")] // in 1970 it had summer time all year
    [TestCase("Europe/London", 1_721_044_800, "13:00", "2024-07-15 13:00:00")]
    public void EachMomentHasTheLocalTimeOfItsDate(string zone, long seconds, string clock, string dateAndTime)
    {
        LiveIn(zone);
        // On this date London has summer time. A January moment converted with the offset of today
        // would read 13:00 and not 12:00, so the offset must come from the moment itself.
        Clock.UseSteps(new DateTime(2024, 4, 1, 3, 0, 0));
        UtilTools.CorrectLocalTime(seconds, 0);
        Assert.Multiple(() =>
        {
            Assert.That(UtilTools.ConvertLocSecsToMinute(seconds), Is.EqualTo(clock));
            Assert.That(UtilTools.ConverLocSecsToTime(seconds), Is.EqualTo(clock + ":00"));
            Assert.That(UtilTools.ConvertSecsToSecend(seconds), Is.EqualTo(dateAndTime));
            Assert.That(UtilTools.ConvertIntDateTime(seconds), Is.EqualTo(DateTime.Parse(dateAndTime)));
            Assert.That(UtilTools.GetLocalDataTime(), Is.EqualTo(DateTime.Parse(dateAndTime)));
            Assert.That(UtilTools.GetSconds(), Is.EqualTo(seconds));
        });
    }

    /// <summary>
    /// From midnight to 20:00 is 20 hours on most days, but 19 when the clocks go forward and 21
    /// when they go back. Subtracting clock times alone would miss that.
    /// </summary>
    [TestCase("2024-03-30 12:00:00", 8)]
    [TestCase("2024-03-31 00:00:00", 19, Description = "one hour of this night is left out")]
    [TestCase("2024-03-31 12:00:00", 8)]
    [TestCase("2024-10-27 00:00:00", 21)]
    public void CountDownsKnowWhenSummerTimeBeginsAndEnds(string now, int hoursUntilEight)
    {
        LiveIn("Europe/London");
        Clock.UseSteps(new DateTime(2024, 1, 1));
        SetClock(now);
        Assert.That(UtilTools.GetTimeWithoutWeekday("20:00"), Is.EqualTo(hoursUntilEight * 3600));
    }

    // 2024-06-09 was a Sunday.
    [TestCase("2024-06-09 12:00:00", "7:12:00", false)]
    [TestCase("2024-06-09 12:00:01", "7:12:00", true)]
    [TestCase("2024-06-09 12:00:01", "0:12:00", true)]
    [TestCase("2024-06-09 00:00:00", "6:23:59", true)]
    [TestCase("2024-06-10 23:00:00", "7:00:00", false)]
    public void TheWeekEndsWithSunday(string now, string time, bool hasPassed)
    {
        // The time reads weekday:hour:minute, and Sunday may be written 0 or 7. The named second
        // itself has not passed yet. On Monday the Sunday lies ahead again, so 7:00:00 is not
        // over.
        Clock.UseSteps(new DateTime(2024, 1, 1));
        SetClock(now);
        Assert.That(UtilTools.IsAfterDayTime(time), Is.EqualTo(hasPassed));
    }

    [TestCase("2024-06-09 15:00:00", 7, "2024-06-02 20:00:00")]
    [TestCase("2024-06-12 15:00:00", 1, "2024-06-03 20:00:00")]
    public void RemindersStartInTheWeekBefore(string now, int weekday, string start)
    {
        Clock.UseSteps(new DateTime(2024, 1, 1));
        SetClock(now);
        // The weekday is found in the running week, Monday to Sunday, and moved back seven days.
        // For Wednesday 12 June, weekday 1 is Monday the 10th, which gives the 3rd.
        Assert.That(UtilTools.ConvertSecsToDateTime(UtilTools.GetTicksWithWeekdayAndTime(weekday, "20:00")), Is.EqualTo(DateTime.Parse(start)));
    }

    /// <summary>
    /// A text without exactly two parts gives 0, while an unreadable part counts as 0 by itself:
    /// x:30 is 30 * 60 = 1800, and 20:30 is 20 * 3600 + 30 * 60 = 73800.
    /// </summary>
    [TestCase("12", 0)]
    [TestCase("1:2:3", 0)]
    [TestCase("x:30", 1800)]
    [TestCase("20:30", 73800)]
    public void TimesOfTheDay(string time, long seconds) => Assert.That(UtilTools.GetSecondByFormate(time), Is.EqualTo(seconds));

    [TestCase("2024-06-09 10:00:00", false)]
    [TestCase("2024-06-09 10:00:01", true)]
    [TestCase("2024-06-09 11:00:00", true)]
    [TestCase("2024-06-09 11:00:01", false)]
    [TestCase("2024-06-09 20:30:00", true)]
    [TestCase("2024-06-10 10:30:00", false)]
    public void ActivitiesKeepTheirHours(string now, bool isOpen)
    {
        // Activity 1 runs on days 0 (Sunday) and 3, and its start and end times pair up by
        // position. The start itself is still closed, the end still open. Activity 2 names no day
        // and 3 has no row, so both stay closed.
        TestTables.Load<DailyActivityData>("""[["ID","sEventDate","sStartTime","sEndTime"],[1,"0,3","10:00,20:00","11:00,21:00"],[2,"","00:00","23:59"]]""");
        Clock.UseSteps(new DateTime(2024, 1, 1));
        SetClock(now);
        // The answers are taken before the tables are unloaded and compared afterwards, so a
        // failing comparison leaves no tables behind for other tests.
        var answers = (UtilTools.ActivityIsOpen(1), UtilTools.ActivityIsOpen(2), UtilTools.ActivityIsOpen(3));
        TemplateManager.UnInit();
        Assert.That(answers, Is.EqualTo((isOpen, false, false)));
    }
}
