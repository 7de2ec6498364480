/*
 * Compares the many ways of writing a duration in one table: a row names a method and lists its
 * texts for the same six inputs. Durations feeds these inputs to one row at a time, so a new form
 * needs just a new row. The words for days, hours and the like come from a string table that is
 * loaded once, as the tests do not change it.
 */
using static Vela.Client.UtilTools;

namespace Vela.Client.Tests.Util;

public class TimeTextTests
{
    /// <summary>
    /// 86,400 + 3,600 + 60 + 1, so each part is 1. Forms that let the hours run on show 25 for it,
    /// forms that drop the days show 01, and others show the day itself or nothing.
    /// </summary>
    const int DayHourMinuteSecond = 90_061;

    [OneTimeSetUp]
    public void Start() => TestTables.Load<LocalStringData>("""
        [["ID","Name"],["CommonLocalDay","d "],["CommonLocalHour","h "],["CommonLocalMinute2","m "],["CommonLocalSecond","s"],
         ["CommonLocalPayShoppingPanel_Day"," days "],["CommonLocalPayShoppingPanel_Hour"," hours "],["CommonLocalPayShoppingPanel_minute"," minutes "]]
        """);

    [OneTimeTearDown]
    public void End() => TemplateManager.UnInit();

    /// <summary>What each form makes of: over for long, 0, 59, a minute, an hour, and one of each part.</summary>
    static readonly (string Name, Func<int, string> Write, string[] Texts)[] Forms =
    [
        (nameof(ConvertSecsToHMS), ConvertSecsToHMS, ["00:00:00", "00:00:00", "00:00:59", "00:01:00", "01:00:00", "25:01:01"]),
        (nameof(ConvertSecsToHour), ConvertSecsToHour, ["00:00", "00:00", "00:00", "00:01", "01:00", "25:01"]),
        (nameof(ConvertSecsToMinute), ConvertSecsToMinute, ["00:00", "00:00", "00:59", "01:00", "00:00", "01:01"]),
        (nameof(ConvertSecsToMinute) + " of a long", t => ConvertSecsToMinute((long)t), ["00:00", "00:00", "00:00", "00:01", "01:00", "01:01"]),
        (nameof(ConvertSecsToDHMS), ConvertSecsToDHMS, ["00", "00", "59", "01:00", "01:00:00", "01:01:01:01"]),
        (nameof(TimeFormat), TimeFormat, ["00:00:00", "00:00:00", "00:00:59", "00:01:00", "01:00:00", "01:01:01"]),
        (nameof(TimeFormatWithoutHour), TimeFormatWithoutHour, ["00:00", "00:00", "00:59", "01:00", "01:00:00", "01:01:01"]),
        (nameof(LeftTimeFormat), LeftTimeFormat, ["", "", "59", "01:00", "01:00:00", "01:01:01"]),
        (nameof(changeSecsToTime), changeSecsToTime, ["00d 00h 00m 00s", "00d 00h 00m 00s", "00d 00h 00m 59s", "00d 00h 01m 00s", "00d 01h 00m 00s", "01d 01h 01m 01s"]),
        (nameof(ConvertSecs), t => ConvertSecs(t), ["00s", "00s", "59s", "01m 00s", "01h 00m 00s", "01d 01h 01m 01s"]),
        (nameof(changeSecsToTimeDH), changeSecsToTimeDH, ["00m 00s", "00m 00s", "00m 59s", "01m 00s", "00d 01h", "01d 01h"]),
        (nameof(ConvertSecsToTwoParts), ConvertSecsToTwoParts, ["0s", "0s", "59s", "1m 0s", "1h 0m", "1d 1h"]),
        (nameof(ChangeSecsToTime), ChangeSecsToTime, ["00 hours 00 minutes 00s", "00 hours 00 minutes 00s", "00 hours 00 minutes 59s", "00 hours 01 minutes 00s", "01 hours 00 minutes 00s", "01 days 01 hours 01 minutes "]),
        (nameof(ConvertCountDown), ConvertCountDown, ["0s", "0s", "59s", "1m", "1h", ""]),
        (nameof(HandleTime), t => HandleTime(t, hasSec: true), ["0时0分0秒", "0时0分0秒", "0时0分59秒", "0时1分0秒", "1时0分0秒", "1天"]),
        (nameof(HandleCountDownTime), t => HandleCountDownTime(t), ["0分0秒", "0分0秒", "0分59秒", "1分0秒", "1时0分", "1天"]),
    ];

    /// <summary>
    /// NUnit reads this list before Start has loaded the strings, so it hands over the methods
    /// uncalled, and the texts are made inside the test. The display name tells the rows apart in
    /// the results.
    /// </summary>
    static IEnumerable<TestCaseData> EachForm => Forms.Select(static form => new TestCaseData(form.Write, form.Texts).SetArgDisplayNames(form.Name));

    /// <summary>
    /// The inputs stand in the order of the texts. The negative one is more than a day below zero
    /// and must read like 0, which shows that no part of it gets through. The two
    /// ConvertSecsToMinute rows differ by overload: 60 is 01:00 as an int, in minutes and seconds,
    /// but 00:01 as a long, in hours and minutes.
    /// </summary>
    [TestCaseSource(nameof(EachForm))]
    public void Durations(Func<int, string> write, string[] texts) =>
        Assert.That(new[] { -90_000, 0, 59, 60, 3600, DayHourMinuteSecond }.Select(write), Is.EqualTo(texts));
}
