/*
 * Two players fight, and their CrimeState and CriminalValue are checked after each blow and death.
 * The steps depend on each other, since a state wears off with time.
 */
namespace Vela.Server.Tests;

public partial class GameTests // players who strike the peaceful
{
    [Test]
    public void ThePeacefulMayStrikeBackAndToKillThemIsACrime()
    {
        const int grey = 1, killing = 10;
        var (ann, ben) = (Body(Fighter("Ann")), Body(Fighter("Ben")));
        ann.Object.Set("PKModel", (int)PkT.PT_KILL_ALL);
        Assert.That(ann.IsEnemy(ben));
        ann.Strike(ben, "11001", cast: 1, rate: .1f);
        ben.Object.Set("PKModel", (int)PkT.PT_ATT_CRIME); // as its client asks at the first blow
        Assert.That((ann.Object.Int("CrimeState"), ann.Object.Int("CriminalValue"), ben.IsEnemy(ann)), Is.EqualTo((grey, 0, true)));
        // Ann is still grey after 25 seconds, so Ben's blow is no crime. After 33 in all she is
        // not.
        Run(25);
        ben.Strike(ann, "11001", cast: 2, rate: .1f);
        Assert.That(ben.Object.Int("CrimeState"), Is.Zero, "it only strikes back");
        Run(8);
        Assert.That(ann.Object.Int("CrimeState"), Is.Zero, "it has kept the peace since");

        ben.Die(ann);
        Assert.That((ann.Object.Int("CriminalValue"), ann.Object.Int("CrimeState")), Is.EqualTo((killing, grey)));
        ann.Die(ben);
        Assert.That(ben.Object.Int("CriminalValue"), Is.Zero, "a criminal is nobody's victim");
    }
}
