/*
 * Hands idents to CustomSelection one by one and compares the changes it reports, each as the new
 * choice and the one before; the objects, the choice and the tables are static, so End clears them
 * for the next test.
 */
namespace Vela.Client.Tests.World;

public class CustomSelectionTests
{
    [TearDown]
    public void End()
    {
        ObjectManager.mObjects.Clear();
        CustomSelection.Clear();
        TemplateManager.UnInit();
        NPCManager.Init();
    }

    [Test]
    public void OnlyTheLivingWhoCantBeAttackedArePicked()
    {
        // The two rows differ only in ID and NpcType, and the outcome hangs on the type: the guard
        // with 121 can be picked, the trader with 5 can't.
        TestTables.Load<NpcData>("""[["ID","sScript","NpcType"],[1,"Villager",121],[2,"Villager",5]]""");
        static CGameObject Add(string ident, CGameObject o) => ObjectManager.mObjects[ident] = o;
        static CNpcObject Npc(string kind)
        {
            var data = new GameSceneObject();
            data.SetPropString("Script", "Villager");
            data.SetPropString("Config", kind);
            return new() { mCantBeAttack = 1, mDataObject = data };
        }
        var friend = Add("friend", new CPlayerObject { mCantBeAttack = 1 });
        var guard = Add("guard", Npc("1"));
        Add("foe", new CPlayerObject());
        Add("dead", new CPlayerObject { mCantBeAttack = 1, mDead = 1 });
        Add("trader", Npc("2"));
        var changes = new List<Args?>();
        CustomSelection.mSelectChange.AppendCalls(changes.Add);

        foreach (var ident in (string[])["friend", "friend", "guard", "foe", "dead", "trader", "friend", ""])
            CustomSelection.SetSelection(ident);

        // The second "friend" changes nothing and is silent. "foe" clears the choice, so "dead"
        // and "trader" have nothing left to clear and are silent too; the empty ident clears the
        // last one.
        Assert.That(changes, Is.EqualTo(new object?[][] { [friend, null], [guard, friend], [null, guard], [friend, null], [null, friend] }));
    }
}
