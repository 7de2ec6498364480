namespace Vela.Client.Tests.Features;

/// <summary>Other games have nothing in the tables and constants that only the sample game fills.</summary>
public class PlainTablesTests : ElsewhereTests
{
    [Test]
    public void AWeaponWhoseLookNobodyKnowsIsShownAsAThing()
    {
        Replace<WornLookData>("""[["ID"]]""");
        Open(CRoleObject.AFMFunction.AFM_EQUIP_STRENTH);
        var part = Show<EquipPanel>(ItemDefine.EquipPanelTab.Strengthen).uiComBind!.Get<UICommonBind>("StrenPart")!;
        Assert.That(part.Get<SceneObject>("MidPoint")!.transform.childCount, Is.EqualTo(1));
    }

    [Test]
    public void ALetterWithoutATitleIsNotTheMornings()
    {
        Replace<GameConstClientData>("""[["ID"]]""");
        Role.mMailsListData.Add(new() { title = "" });
        Assert.That(Role.MorningLetter, Is.Null);
    }
}
