using Vela.Client.Tests.Login;
using Vela.Server;
using static Vela.Client.FashionType;

namespace Vela.Client.Tests.Features;

/// <summary>Looks: what it takes to have and to wear them, and how they end.</summary>
public class FashionTests : InWorldTests
{
    const int Plain = 3111, Coat = 11501, Costume = 11503, Bow = 11524, Mare = 11551;
    const string FoldedCoat = "211501", BorrowedCostume = "211503", MoonBow = "211522", MeadowCoat = "12010001";

    int Shown => ServerRole.Object.Int("Cloth");

    void Do(Action ask)
    {
        ask();
        _game.Run(.5);
    }

    [Test]
    public void ALookIsPaidForWornAndOutlastsNewGear()
    {
        Assert.That((Role.IsFashionEquip(Plain, FASHION_TYPE_CLOTH), Role.fashionLv), Is.EqualTo((true, 1)), "everyone begins in something");
        var attack = ServerRole.Attack;
        Do(() => MessageHandler.OnLogicUnLockFashion(Coat));
        Do(() => MessageHandler.OnLogicEquipFashion(Coat));
        Assert.That((Role.IsFashionUnlock(Coat), Shown), Is.EqualTo((false, Plain)), "nothing to pay with");

        ServerRole.Give(FoldedCoat, 1);
        Do(() => MessageHandler.OnLogicUnLockFashion(Coat));
        Do(() => MessageHandler.OnLogicEquipFashion(Coat));
        Assert.That((Role.IsFashionUnlockFoever(Coat), Role.GetItemCountByItemId(FoldedCoat), Role.bodyId), Is.EqualTo((true, 0, (ushort)Coat)));
        Assert.That((Role.fashionLv, Role.fashionExp, ServerRole.Attack > attack), Is.EqualTo((2, 20, true)), "40 of 20, and 20 of 40");

        ServerRole.Give(MeadowCoat, 1);
        Do(() => _game.Server.World.Console.Run($"wear {MeadowCoat}", ServerRole));
        Assert.That(Shown, Is.EqualTo(Coat));
        Do(() => MessageHandler.OnLogicEquipFashion(Plain));
        Assert.That(Shown, Is.EqualTo(8001), "the coat that it wears has a look of its own");
    }

    [Test]
    public void TimeEndsAndIsAddedUp()
    {
        ServerRole.Give(BorrowedCostume, 1);
        ServerRole.Give(BorrowedCostume, 1);
        Do(() => MessageHandler.OnLogicUnLockFashion(Costume));
        Do(() => MessageHandler.OnLogicUnLockFashion(Costume));
        Do(() => MessageHandler.OnLogicEquipFashion(Costume));
        const int day = 24 * 60 * 60;
        Assert.That((Role.GetFashionValidTime(Costume), Shown), Is.EqualTo((14 * day, Costume)).Using<(int Time, int Look)>(static (a, b) => Math.Abs(a.Time - b.Time) < 5 && a.Look == b.Look));
        _game.Server.World.SecondsAhead = 13 * day;
        _game.Run(6);
        Assert.That(Shown, Is.EqualTo(Costume));
        _game.Server.World.SecondsAhead = 14 * day;
        _game.Run(6);
        Assert.That((Role.IsFashionUnlock(Costume), Shown, Role.fashionLv), Is.EqualTo((false, Plain, 1)));
        Assert.That(UIManager.GetPanelScript<SystemPrompt>()!.uiComBind!.Get<Text>("content")!.text, Does.Contain("Tarn Masquerade"));
    }

    [Test]
    public void WhatIsForOthersIsRefusedAndNothingIsTaken()
    {
        ServerRole.Give(MoonBow, 1);
        Do(() => MessageHandler.OnLogicUnLockFashion(Bow));
        ServerRole.AddLook(Bow); // as a role that was of another job before
        Do(() => MessageHandler.OnLogicEquipFashion(Bow));
        Do(() => MessageHandler.OnElementChangeForm(Mare));
        Assert.That((Role.GetItemCountByItemId(MoonBow), ServerRole.Object.Int("Weapon"), Role.selectRideId), Is.EqualTo((1, 3401, 3501)));
    }

    [Test]
    public void AnotherMountIsRiddenAtOnce()
    {
        ServerRole.AddLook(Mare);
        Do(() => Role.UpMount(null));
        _game.Run(2);
        Do(() => MessageHandler.OnElementChangeForm(Mare));
        Assert.That((Role.selectRideId, ServerRole.Object.Int("RideAvatar")), Is.EqualTo((Mare, Mare)));
        Do(() => MessageHandler.OnLogicUnloadFashion(Mare));
        Assert.That((Role.selectRideId, ServerRole.IsRiding), Is.EqualTo((Mare, false)));
    }

    // Zeros before the first digit count as places.
    [TestCase(12, 1, true)]
    [TestCase(12, 2, true)]
    [TestCase(21, 3, false)]
    [TestCase(120, 0, true)]
    [TestCase(12345, 5, true)]
    [TestCase(0, 0, false)]
    public void ALimitAdmitsItsDigits(int limit, int kind, bool admitted) => Assert.That(CRoleObject.FashionIsSuit(limit, kind), Is.EqualTo(admitted));
}
