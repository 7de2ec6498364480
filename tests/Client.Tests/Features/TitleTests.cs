/*
 * Checks titles and the appearance from both ends: the tests change the role on the server, ask
 * through MessageHandler, and read what has reached the client's Role. Each change goes through Do
 * before the next step, because an equip request counts only for what was granted before it.
 */
using Vela.Server.Protocol;

namespace Vela.Client.Tests.Features;

/// <summary>Titles and the appearance: what the server grants, and what it doesn't.</summary>
public class TitleTests : InWorldTests
{
    const int Supper = 11004, HowlProof = 11002, Unknown = 999;
    const string Fireflies = "611001";

    [Test]
    public void OnlyATitleThatTheRoleHoldsIsWorn()
    {
        Do(() => ServerRole.GiveTitle(Supper, seconds: 0));
        Do(() => MessageHandler.EquipTitle(Supper));
        // Neither request may take Supper off: HowlProof wasn't given, and 999 has no row at all.
        Do(() => MessageHandler.EquipTitle(HowlProof));
        Do(() => MessageHandler.EquipTitle(Unknown));
        Assert.That(Role.selectTitle, Is.EqualTo(Supper));
    }

    [Test]
    public void ATitleEndsWithAllThatItBrought()
    {
        var before = (Role.mMaxHP, Role.power);
        Do(() => ServerRole.GiveTitle(Supper, seconds: 5));
        Do(() => MessageHandler.EquipTitle(Supper));
        // A second may tick away during both steps, so 5 and 4 are both right for the time left;
        // 40 is the health that the title adds.
        Assert.That((Role.mMaxHP - before.mMaxHP, Role.selectTitle, Role.GetTitleValidTime(Supper)), Is.EqualTo((40, Supper, 5)).Or.EqualTo((40, Supper, 4)));
        _game.Run(6);
        Assert.That((Role.mMaxHP, Role.power, Role.selectTitle, Role.GetTitleValidTime(Supper)), Is.EqualTo((before.mMaxHP, before.power, 0, -1)));
    }

    [Test]
    public void RowsThatNoTableKnowsDoNoHarm()
    {
        Do(() => ServerRole.Record(DataViewRecordNameDefine.TitleRecordName).AddRow(Unknown, 0, 0L, 0L), seconds: 1);
        Do(() => ServerRole.Object.SetPropInt("CurTitle", Unknown));
        Do(() => ServerRole.Record(DataViewRecordNameDefine.ActivityApprncRecord).AddRow("none"));
        Do(() => ServerRole.Object.SetPropString("ActyApprncName", "none"));
        foreach (var panel in (string[])[nameof(TitlePanel), nameof(ActivityAppearancePanel)])
            Do(() => UIManager.CreatePanel(panel, true, false, null), seconds: 1);
        Assert.That((Role.GetTitleUnlockItemNumByType((int)TitleGroup.Deeds), Role.WornAppearance), Is.EqualTo((0, 0)));
    }

    [TestCase(19, 0)]
    [TestCase(20, 1)]
    [TestCase(49, 1)]
    [TestCase(50, 2, Description = "with its first effect")]
    public void TheAppearanceGrowsAsFarAsItsExperienceGoes(int exp, int level)
    {
        Do($"appearance {exp}");
        // Three presses are more than the two levels need, so 49 has to stop at level 1 and 50 at
        // level 2, however often it is asked.
        for (var i = 0; i < 3; i++)
            Do(() => MessageHandler.OnLogicAAOperate());
        Do(() => MessageHandler.OnLogicAAEquip(int.Parse(Fireflies)));
        Assert.That((Role.AppearanceLevel, Role.actyApprncName), Is.EqualTo((level, level == 2 ? Fireflies : "")));
    }
}
