/*
 * Checks how the warehouse arranges its slots and judges pieces of gear, without opening the
 * panel. Piece builds gear from the same kind of JSON that EquipInfo.Read parses, WarehouseSlots
 * places it, and Show turns the slots into a short string to compare. Gear comes after the things
 * that can be exchanged for points.
 */
namespace Vela.Client.Tests.Features;

[ChangesNothing]
public class WarehouseTests : InWorldTests
{
    /// <summary>
    /// The two kinds of gear are judged differently: a ring counts as valuable from colour 2, a
    /// coat with one star only from colour 4.
    /// </summary>
    const string Coat = "12010001", Ring = "13010001";

    /// <summary>
    /// Star is written as a string and ColorLevel as a number. The blanks keep the closing braces
    /// apart, since two together would end an interpolation.
    /// </summary>
    static WarehousePanel.EquipInfo Piece(string uid, int color, int star, string item = Coat) =>
        WarehousePanel.EquipInfo.Read(uid, item, $$"""{"props":{"Star":"{{star}}","ColorLevel":{{color}} } }""");

    /// <summary>Pieces by their names, "*" for what can be exchanged for points, "." for nothing.</summary>
    static string Show(WarehouseSlots slots) =>
        string.Concat(slots.All.Select(static slot => slot.ItemID == 0 ? "." : slot.bEquip ? slot.uid : "*")).TrimEnd('.');

    [Test]
    public void SlotsCloseUpOnlyWhenSomethingIsThrownAway()
    {
        var slots = new WarehouseSlots("200021:4,200003:6");
        // The second "a" is dropped although its colour differs, because a uid is held once and
        // the first one stays.
        slots.Fill([Piece("a", 2, 1), Piece("b", 2, 1), Piece("c", 4, 1), Piece("d", 3, 2), Piece("a", 5, 1)]);
        Assert.That(Show(slots), Is.EqualTo("**abcd"));
        // Take tells whether the piece was there, so a repeated or empty uid gives false.
        Assert.That((slots.Take("b"), slots.Take("b"), slots.Take("")), Is.EqualTo((true, false, false)));
        Assert.That(Show(slots), Is.EqualTo("**a.cd"));
        // A new piece goes into the first gap, here the one that "b" left.
        slots.Add(Piece("e", 2, 1));
        Assert.That(Show(slots), Is.EqualTo("**aecd"));
        slots.Take("a");
        // Delete skips the unknown "x" and closes all gaps, the one left by "a" included: "**.ecd"
        // becomes "**ed".
        slots.Delete(["c", "x"]);
        Assert.That((Show(slots), slots.All.Count), Is.EqualTo(("**ed", WarehouseSlots.Count)));
        // What doesn't fit is dropped from the end. Two slots go to things for exchange, so pieces
        // 0 to 97 fill the rest of 100.
        slots.Fill(Enumerable.Range(0, 200).Select(static i => Piece($"{i} ", 2, 1)));
        Assert.That((slots.All.Count, slots.All[^1].uid), Is.EqualTo((WarehouseSlots.Count, "97 ")));
    }

    /// <summary>
    /// Zero in either choice selects nothing. Colour choice 1 takes only "b" of colour 2, and
    /// choice 2 also "o" of colour 4.
    /// </summary>
    [TestCase(0, 1, "")]
    [TestCase(2, 0, "")]
    [TestCase(1, 1, "b")]
    [TestCase(2, 1, "bo")]
    [TestCase(3, 2, "bo", TestName = "Gear with two stars is never chosen by a list")]
    public void ListsChoosePlainGear(int color, int level, string chosen)
    {
        var slots = new WarehouseSlots("200021:4");
        slots.Fill([Piece("b", 2, 1), Piece("o", 4, 1), Piece("s", 3, 2)]);
        Assert.That(string.Concat(slots.Choose(color, level)), Is.EqualTo(chosen));
    }

    /// <summary>
    /// Two stars make even a coat of colour 1 valuable.
    /// </summary>
    [TestCase(Coat, 3, 1, false)]
    [TestCase(Coat, 4, 1, true)]
    [TestCase(Coat, 1, 2, true)]
    [TestCase(Ring, 2, 1, true)]
    [TestCase(Ring, 1, 1, false)]
    public void FinePiecesAreNotThrownAwayWithoutAQuestion(string item, int color, int star, bool isFine) =>
        Assert.That(Piece("p", color, star, item).IsValuable, Is.EqualTo(isFine));

    /// <summary>
    /// Props that can't be read leave the stars at 0, and an item that is unknown or no number
    /// leaves Info null. Neither may throw.
    /// </summary>
    [TestCase(Coat, "", 0)]
    [TestCase(Coat, "[3]", 0)]
    [TestCase(Coat, "{\"props\":7}", 0)]
    [TestCase(Coat, "{\"props\":{\"Star\":\"two\"}}", 0)]
    [TestCase("99999999", "{}", 0)]
    [TestCase("apple", "{}", 0)]
    public void OddPiecesDoNoHarm(string item, string props, int stars)
    {
        var piece = WarehousePanel.EquipInfo.Read("u", item, props);
        Assert.That((piece.Star, piece.Info is null), Is.EqualTo((stars, item != Coat)));
    }
}
