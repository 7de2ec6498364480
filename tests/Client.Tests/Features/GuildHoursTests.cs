/*
 * Checks which state a guild activity has at a given second of the day for a guild of a given age
 * in seconds, by calling GuildHours.StateAt directly.
 */
namespace Vela.Client.Tests.Features;

public class GuildHoursTests
{
    const int Hour = 3600, Long = 30 * 24 * Hour;

    static readonly WeekDayUnit Evening = new() { Week = 3, Start = 18 * Hour, End = 22 * Hour, Prepare = 600 }, WholeDay = new() { Week = 3, Start = 0, End = 24 * Hour };

    /// <summary>
    /// At 18:10 an age of 3600 puts the founding at 17:10, before the start, so the activity is
    /// open; an age of 60 puts it at 18:09, too late for this evening.
    /// </summary>
    [TestCase(18 * Hour - 1, Long, GuildActivityState.NonOpen)]
    [TestCase(18 * Hour, Long, GuildActivityState.Prepare)]
    [TestCase(18 * Hour + 600, Long, GuildActivityState.Open)]
    [TestCase(18 * Hour + 600, Hour, GuildActivityState.Open)]
    [TestCase(18 * Hour + 600, 60, GuildActivityState.NonOpen, Description = "The guild was founded after it had begun")]
    [TestCase(22 * Hour, Long, GuildActivityState.End)]
    public void AnEveningsActivityGoesByTheClock(int second, long age, GuildActivityState state) => Assert.That(GuildHours.StateAt(Evening, second, age), Is.EqualTo(state));

    /// <summary>
    /// At second 5 a guild of age 1 is younger than the day's start, yet it may take part.
    /// </summary>
    [Test]
    public void WhatIsOpenAllDayIsOpenToNewGuilds() =>
        Assert.That((GuildHours.StateAt(WholeDay, 5, 1), GuildHours.StateAt(WholeDay, 24 * Hour - 1, 1), GuildHours.StateAt(null, 5, Long)),
            Is.EqualTo((GuildActivityState.Open, GuildActivityState.Open, GuildActivityState.NonOpen)));
}
