/*
 * Each test swaps a client table for one that holds little or nothing, with Replace, and then
 * looks at what the client makes of the gap. The swap comes before the panel is opened or the role
 * is asked, so that nothing has been worked out from the fuller table by then. What is expected is
 * a plain fallback: a single object, no letter, a note with the bare number.
 */
using static Vela.Client.MessageDefine;

namespace Vela.Client.Tests.Features;

/// <summary>Other games have nothing in the tables and constants that only the sample game fills.</summary>
public class PlainTablesTests : OwnServerTests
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
        // The list isn't empty, so null means that this letter was passed over.
        Role.mMailsListData.Add(new() { title = "" });
        Assert.That(Role.MorningLetter, Is.Null);
    }

    [Test]
    public void ACityOfAnyNumberTellsWhatItBrings()
    {
        Replace<PlunderCityData>("""[["ID","GuildCapital"],[7,50]]""");
        Open(CRoleObject.AFMFunction.AFM_PLUNDER);
        var panel = Show<UnionBattlePanel>();
        // The 7 picks the row [7,50] from the table above, and the 50 of that row turns up in the
        // note.
        Say(CallbackDefine.SERVER_CUSTOMMSG_GUILD_PLUNDER, (int)S2C_Guild_Plunder_Sub_Msg.S2C_GUILD_PLUNDER_SUB_MSG_CITY_INFO, 1, 1, 7, new WideStr(""), new WideStr(""), 0, new WideStr(""), 0);
        var city = panel.sceneObject.FindRecursively("Cities")!.GetInChildren<UnionBattleCity>()!;
        Assert.That(city.sceneObject.Get<UICommonBind>()!.Get<Text>("Tex_Note")!.text, Is.EqualTo("It brings 50 to the funds each day."));
        _game.TakeErrors(); // the sample game has neither its name nor its picture
    }
}
