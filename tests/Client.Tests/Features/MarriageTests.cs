using Vela.Client.Tests.Login;

namespace Vela.Client.Tests.Features;

public class MarriageRulesTests
{
    /// <summary>For steps 0 to 5: "+" opens the page of the button, a number is the text that says why not, "-" is nothing.</summary>
    [TestCase("TiQinBtn", "+ + 160002 160002 160002 160002")]
    [TestCase("YuYueBtn", "160003 160003 + - - -")]
    [TestCase("YaoQingBtn", "160004 160004 160004 + - -")]
    [TestCase("JuBanBtn", "17889 17889 17889 17889 + -")]
    [TestCase("JiNianBtn", "+ + + + + +")]
    public void EachStepHasItsTime(string button, string expected) => Assert.That(string.Join(' ', Enumerable.Range(0, 6).Select(step => MarriedProcessPanel.Find(button, step) switch
    {
        { Panel.Length: > 0 } => "+",
        { Reason: not 0 and var reason } => reason.ToString(),
        _ => "-",
    })), Is.EqualTo(expected));

    [TestCase("1,2,3", 0, 1, 2, 3)]
    [TestCase("1,2,3;4,5,6;7,8,9", 1, 4, 5, 6)]
    [TestCase("1,2,3;4,5;7,8,9", 1, 0, 0, 0)]
    public void FireworksBurstWhereTheListSays(string places, int chosen, float x, float y, float z) => Assert.That(CRoleObject.FireworkPlace(places, count =>
    {
        Assert.That(count, Is.EqualTo(places.Count(static letter => letter == ';')), "the last place is never used");
        return chosen;
    }), Is.EqualTo(new Vector3(x, y, z)));

    [TestCase("", 0)]
    [TestCase("3 2 0 0", 2)]
    [TestCase("3 0 1 0", 2)]
    [TestCase("3 3", 0)]
    public void HoursBeginWithTheFirstThatMatters(string states, int first) => Assert.That(ReservationPanel.FirstOf(
        [.. states.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(static state => new ReservationParam { state = (APPOINTMENT_STATE)int.Parse(state) })]), Is.EqualTo(first));
}
