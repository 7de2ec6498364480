/*
 * Follows looks from the item that pays for them to the figure that wears them, first with the
 * real server and then with one that the test directs. The first class sends the client's requests
 * through Do and compares the server's role with the client's Role, and it also opens the wardrobe
 * and some smaller views built for the purpose. The second writes rows of the unlock table itself
 * and checks badges, cells and tips. The constants tie both sides together: looks are numbers,
 * while the items that unlock them are strings.
 */
using Vela.RedPoint;
using Vela.Server.Protocol;
using static Vela.Client.CRoleObject;
using static Vela.Client.DataViewRecordNameDefine;
using static Vela.Client.FashionType;

namespace Vela.Client.Tests.Features;

/// <summary>Looks: what it takes to have and to wear them, and how they end.</summary>
public class FashionTests : InWorldTests
{
    const int Plain = 3111, Coat = 11501, Costume = 11503, Bow = 11524, Mare = 11551;
    /// <summary>
    /// The first three unlock Coat, Costume and Bow in turn. MeadowCoat is gear to wear and not a
    /// look to unlock, and Ribbon pays for the hair 11511.
    /// </summary>
    const string FoldedCoat = "211501", BorrowedCostume = "211503", MoonBow = "211522", MeadowCoat = "12010001", Ribbon = "211511";
    const string CanUnlockHair = "FashionPanel_19_RedPoint", NewClothes = "FashionPanel_12_RedPoint";

    /// <summary>
    /// What others see according to the server, which can differ from the look that is chosen: with
    /// Plain chosen it is the look of the worn gear, if that has one.
    /// </summary>
    int Shown => ServerRole.Object.Int("Cloth");

    [Test]
    public void ALookIsPaidForWornAndOutlastsNewGear()
    {
        Assert.That((Role.IsFashionEquip(Plain, FASHION_TYPE_CLOTH), Role.fashionLv), Is.EqualTo((true, 1)), "everyone begins in something");
        var attack = ServerRole.Attack;
        // The bag holds no folded coat yet, so unlocking must fail, and wearing a look that is
        // still locked must fail as well.
        Do(() => MessageHandler.OnLogicUnLockFashion(Coat));
        Do(() => MessageHandler.OnLogicEquipFashion(Coat));
        Assert.That((Role.IsFashionUnlock(Coat), Shown), Is.EqualTo((false, Plain)), "nothing to pay with");

        ServerRole.Give(FoldedCoat, 1);
        Do(() => MessageHandler.OnLogicUnLockFashion(Coat));
        Do(() => MessageHandler.OnLogicEquipFashion(Coat));
        Assert.That((Role.IsFashionUnlockFoever(Coat), Role.GetItemCountByItemId(FoldedCoat), Role.bodyId), Is.EqualTo((true, 0, (ushort)Coat)));
        // Unlocking is worth 40 points. The first level takes 20 of them, which leaves level 2
        // with 20 points, and the attack grows along with it.
        Assert.That((Role.fashionLv, Role.fashionExp, ServerRole.Attack > attack), Is.EqualTo((2, 20, true)), "40 of 20, and 20 of 40");

        ServerRole.Give(MeadowCoat, 1);
        // New gear has a look of its own, but a chosen look goes before it, so the coat stays in
        // sight.
        Do($"wear {MeadowCoat}");
        Assert.That(Shown, Is.EqualTo(Coat));
        Do(() => MessageHandler.OnLogicEquipFashion(Plain));
        Assert.That((Shown, Role.IsFashionEquip(Plain, FASHION_TYPE_CLOTH)), Is.EqualTo((8001, true)), "the coat that it wears has a look of its own, and that is worn");
    }

    [Test]
    public void TimeEndsAndIsAddedUp()
    {
        ServerRole.Give(BorrowedCostume, 1);
        ServerRole.Give(BorrowedCostume, 1);
        // Each unlocking uses up one item and adds its 7 days, so the second one prolongs the look
        // to 14 days instead of starting the time again.
        Do(() => MessageHandler.OnLogicUnLockFashion(Costume));
        Do(() => MessageHandler.OnLogicUnLockFashion(Costume));
        Do(() => MessageHandler.OnLogicEquipFashion(Costume));
        const int day = 24 * 60 * 60;
        // The time left runs down while the test does, so anything within 5 seconds of 14 days is
        // accepted; the look has to match exactly.
        Assert.That((Role.GetFashionValidTime(Costume), Shown), Is.EqualTo((14 * day, Costume)).Using<(int Time, int Look)>(static (a, b) => Math.Abs(a.Time - b.Time) < 5 && a.Look == b.Look));
        // The server's clock is moved ahead instead of waiting. The 6 seconds after it give the
        // server time to notice what has run out.
        _game.Server.World.SecondsAhead = 13 * day;
        _game.Run(6);
        Assert.That(Shown, Is.EqualTo(Costume));
        _game.Server.World.SecondsAhead = 14 * day;
        _game.Run(6);
        // With the costume goes what it was worth: the level is 1 again, and the role is back in
        // its first clothes.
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
        // The bow's item is still in the bag, the old weapon is still in hand, and a mount that
        // the role does not own was not chosen.
        Assert.That((Role.GetItemCountByItemId(MoonBow), ServerRole.Object.Int("Weapon"), Role.selectRideId == Mare), Is.EqualTo((1, 3401, false)));
    }

    [Test]
    public void AnotherMountIsRiddenAtOnce()
    {
        // The place of the camera tells whether the role has been lifted into a saddle.
        static Vector3 Eye() => Instance.Get<FirstPersonCameraControl>()!.transform.position;
        Do($"function {(int)AFMFunction.AFM_RIDE}", 0);
        ServerRole.AddLook(Mare);
        _game.Run(1);
        var eye = Eye();
        Do(() => MessageHandler.OnElementChangeForm(Mare));
        Assert.That(Vector3.Distance(Eye(), eye), Is.LessThan(.01f), "who walks is seen as before");
        // Another mount is chosen before riding, so that choosing the mare afterwards is a change
        // in the middle of a ride.
        Do(() => MessageHandler.OnElementChangeForm(3501));
        Do(() => Role.UpMount(null));
        _game.Run(2);
        Do(() => MessageHandler.OnElementChangeForm(Mare));
        Assert.That((Role.selectRideId, ServerRole.Object.Int("RideAvatar")), Is.EqualTo((Mare, Mare)));
        // Taking off the mount that is being ridden ends the ride, but the mare stays the chosen
        // one for the next.
        Do(() => MessageHandler.OnLogicUnloadFashion(Mare));
        Assert.That((Role.selectRideId, ServerRole.IsRiding), Is.EqualTo((Mare, false)));
    }

    [Test]
    public void ABadgeGoesWithTheThingsThatLitIt()
    {
        bool IsLit(string flag) => Instance.Get<RedPointControl>()!.GetRPNode(flag)?.ShowRed == true;
        // IsLit takes a missing node for an unlit one. Without this wait the first check could
        // pass simply because the badges are not there yet.
        _game.RunUntil(static () => Instance.Get<RedPointControl>()!.GetRPNode(CanUnlockHair) is not null);
        ServerRole.Give(Ribbon, 1);
        _game.Run(2);
        Assert.That(IsLit(CanUnlockHair), Is.False, "it takes two");
        ServerRole.Give(Ribbon, 1);
        _game.Run(2);
        // The badge of the hair tab also lights the one on the main panel, through which the
        // player finds it.
        Assert.That((IsLit(CanUnlockHair), IsLit("PlayerMainPanel_Fashion_RedPoint")), Is.EqualTo((true, true)));
        Do(() => MessageHandler.OnLogicSellItem(Role.GetFirstUIDByItemId(Ribbon)!, 2));
        _game.Run(2);
        Assert.That(IsLit(CanUnlockHair), Is.False);
        // The look is given without an item, so only its being new can light this badge.
        ServerRole.AddLook(Coat);
        _game.Run(1);
        Assert.That(IsLit(NewClothes), "nobody has seen it yet");
    }

    [Test]
    public void WhoLeavesTheWardrobeWhileStillDressingLeavesNothingBehind()
    {
        using var log = new LogLines();
        void Show(params Args args) => UIManager.CreatePanel<FashionPanel>(true, args);
        // The figure is dressed and seated in turn, so both the wardrobe and riding have to be
        // open to the role.
        foreach (var function in (int[])[(int)AFMFunction.AFM_FASHION, (int)AFMFunction.AFM_RIDE])
            Do($"function {function}");
        Do(() => Show(FASHION_TYPE_MOUNT, (short)Mare));
        // The model is not there as soon as the panel is, so the test waits for it before changing
        // anything.
        _game.RunUntil(static () => Figure?.selfModel != null);
        _game.Run(1);
        // The panel is already open and only gets another tab, so the figure keeps its mount under
        // the new clothes.
        Do(() => Show(FASHION_TYPE_CLOTH, (short)Coat));
        var panel = UIManager.GetPanelScript<FashionPanel>()!;
        Assert.That(Figure!.selfModel!.GetInChildren<AssemblerRoleInfo>()!.GetResPart(AssemblerControl.AssembleElement.Mount), Is.EqualTo(Mare), "it tries clothes on while it rides");
        var dismount = panel.uiComBind!.Get<UICommonBind>("LeftView")!.Get<Button>("Btn_DownMount")!;
        Assert.That(dismount.sceneObject.activeSelf);
        dismount.onClick.Raise();
        // Hiding comes straight after the dismount, with no time between, so whatever that set
        // going finishes when the panel is gone already.
        UIManager.HidePanel(nameof(FashionPanel));
        _game.Run(1);
        Do(() => Show(FASHION_TYPE_HAIR));
        _game.RunUntil(static () => Figure?.selfModel != null);
        // The second time the panel goes at the very moment its model arrives, which is the other
        // chance for a model to be left over.
        UIManager.HidePanel(nameof(FashionPanel));
        _game.Run(1);
        // No figure may be left and no error logged; "rror" finds the word with a capital or a
        // small letter.
        Assert.That((Figure?.selfModel, log.Take().Where(static line => line.Contains("rror")).ToArray()), Is.EqualTo(((SceneObject?)null, Array.Empty<string>())));
    }

    [Test]
    public void LooksOfAHiddenTabAreShownUnderNoOtherName()
    {
        Do($"function {(int)AFMFunction.AFM_FASHION}");
        Do(static () => UIManager.CreatePanel<FashionPanel>(true, [FASHION_TYPE_MOUNT, (short)Mare]));
        var names = UIManager.GetPanelScript<FashionPanel>()!.uiComBind!;
        // Names every tab that is on, so a tab that stayed on beside the new one would show up as
        // two words.
        string Lit() => string.Join(' ', new[] { "Cloth", "Weapon", "Hair", "Mount" }.Where(tab => names.Get<UICommonBind>("Togs")!.Get<UIToggle>("UITog_" + tab)!.isOn));
        string Name() => names.Get<UICommonBind>("LeftView")!.Get<Text>("Tex_FashionName")!.text;
        Assert.That((Lit(), Name()), Is.EqualTo(("Mount", "Lantern Mare")));
        // Changing the tab must also change the name beside the figure. Nothing is chosen among
        // the clothes, so it speaks of the role's gear and no longer of the mare.
        names.Get<UICommonBind>("Togs")!.Get<UIToggle>("UITog_Cloth")!.isOn = true;
        Assert.That((Lit(), Name()), Is.EqualTo(("Cloth", "Your gear")));
    }

    [Test]
    public void WhoLooksAtACoatGoesOnSoWhenTheServerTellsOnceMoreWhatHeWears()
    {
        Do($"function {(int)AFMFunction.AFM_FASHION}");
        Do(static () => UIManager.CreatePanel<FashionPanel>(true, [FASHION_TYPE_CLOTH, (short)Coat]));
        // Sends the look that the role has anyway. The coat is only being tried on and is not
        // owned, so a panel that went back to the worn look would lose its name.
        Do(() => ServerRole.Send(_game.Server.World.Messages.Property(ServerRole.Object, "Cloth")));
        Assert.That(UIManager.GetPanelScript<FashionPanel>()!.uiComBind!.Get<UICommonBind>("LeftView")!.Get<Text>("Tex_FashionName")!.text, Is.EqualTo("Lamplighter's Coat"));
    }

    /// <summary>
    /// Null when there is no panel, no view or no box, so tests can ask for it before the panel
    /// opens and after it has closed.
    /// </summary>
    static UISceneBox? Figure => UIManager.GetPanelScript<FashionPanel>()?.uiComBind?.Get<UICommonBind>("LeftView")?.Get<UISceneBox>("MidView");

    /// <summary>
    /// Builds just enough of a view for T to run on: a root with a button, and below it the paths
    /// that are named, with what their last names call for.
    /// </summary>
    static T Part<T>(params string[] children) where T : SubPanelLogic, new()
    {
        var root = new SceneObject("part", ui: true);
        root.Add<Button>();
        foreach (var path in children)
        {
            var at = root.transform;
            foreach (var name in path.Split('/'))
            {
                // Paths may share their beginning: "Root/Items" and "Root/PreItem" hang below one
                // Root, as a part that exists already is used again.
                if (at.Find(name) is not { } next)
                {
                    next = new SceneObject(name, ui: true).transform;
                    next.AttachTo(at);
                }
                at = next;
            }
            // The end of the path decides on the component, in exact case: "ConfirmBtn" gets a
            // button, "Root/TimeToggle" a toggle and "Root/ItemCount" a text, while "Root/Items"
            // stays bare.
            if (path.EndsWith("Btn", StringComparison.Ordinal))
                at.sceneObject.Add<Button>();
            else if (path.EndsWith("Toggle", StringComparison.Ordinal))
                at.sceneObject.Add<Toggle>();
            else if (path.EndsWith("Count", StringComparison.Ordinal) || path.EndsWith("lblProp", StringComparison.Ordinal))
                at.sceneObject.Add<UIText>();
        }
        return UIManager.ViewOn<T>(root);
    }

    [Test]
    public void ALookIsBoughtFromASmallWindow()
    {
        var window = Part<SubFashionBuy>("Root/Items", "Root/PreItem", "Root/ItemCount", "Root/TimeToggle", "Root/ForverToggle", "Root/CanelBtn", "ConfirmBtn");
        window.Open([]);
        Assert.That(window.sceneObject.activeSelf, Is.False, "it has nothing to sell");
        ServerRole.Give(FoldedCoat, 1);
        _game.Run(.3);
        window.Open([FashionData.GetTpl(Coat)]);
        // The text sets what the bag holds against what is needed, so it has the 1 and a slash.
        Assert.That(window.transform.Find("Root/ItemCount")!.sceneObject.Get<Text>()!.text, Does.Contain("1").And.Contain("/"));
        Do(() => window.transform.Find("ConfirmBtn")!.sceneObject.Get<Button>()!.onClick.Raise());
        Assert.That((Role.IsFashionUnlock(Coat), window.sceneObject.activeSelf), Is.EqualTo((true, false)));
        // The view was built by hand and belongs to no panel, so the test removes it itself.
        EngineObject.DestroyNow(window.sceneObject);
    }

    [Test]
    public void LooksThemselvesAddNothing()
    {
        // "old" stands for a line from an earlier opening. It must be gone afterwards, and as the
        // role's looks add no lines, Props ends up with no children at all.
        var list = Part<SubFashionProp>("TipObject/BG/lblProp", "TipObject/BG/WeaponPart/Props/old", "TipObject/BG/WeaponPart/Empty", "ClosedBtn");
        list.Open();
        _game.Run(.1);
        Assert.That((list.transform.Find("TipObject/BG/WeaponPart/Empty")!.sceneObject.activeSelf, list.transform.Find("TipObject/BG/WeaponPart/Props")!.childCount), Is.EqualTo((false, 0)));
        EngineObject.DestroyNow(list.sceneObject);
    }

    [Test]
    public void ACellOfALookFollowsTheRoleAndItsBag()
    {
        var layout = AssetManager.Spawn("SamplePage", "UI/Panel/SamplePage")!;
        var cell = UIManager.ViewOn<SkinItem>(layout.Get<UICommonBind>()!.Get<UICommonBind>("Skin")!.sceneObject);
        // Hides the property of the same name within this test. It lists those of the three marks
        // that are visible, in a fixed order, so a state can be compared as text.
        string Shown() => string.Join(' ', new[] { "gameObject_Sign", "mark_Lock", "redpoint" }.Where(name => cell.Get<UICommonBind>()!.Get<UIRect>(name)!.sceneObject.activeSelf));
        ServerRole.Give(Ribbon, 1);
        _game.Run(.3);
        cell.Open([new SkinParam { skinID = 11511, icon = "fashion_hair1", colorLevel = 3, UnlockCondition = SkinParam.ByItems, refreshKey = "Hair" }]);
        Assert.That(Shown(), Is.EqualTo("mark_Lock redpoint"), "one of two ribbons is enough to say so");
        Do(() => ServerRole.AddLook(11511));
        Do(() => MessageHandler.OnLogicEquipFashion(11511));
        Assert.That(Shown(), Does.StartWith("gameObject_Sign"));
        cell.Close();
        Do(() => MessageHandler.OnLogicUnloadFashion(11511));
        Assert.That(Shown(), Does.StartWith("gameObject_Sign"), "closed, it hears no more of the role");
        // The cell is a part of this layout and goes with it.
        AssetManager.Despawn(layout, AssetManager.DespawnType.Destroy);
    }

    // Zeros before the first digit count as places.
    [ChangesNothing]
    [TestCase(12, 1, true)]
    [TestCase(12, 2, true)]
    [TestCase(21, 3, false)]
    [TestCase(120, 0, true)]
    [TestCase(12345, 5, true)]
    [TestCase(0, 0, false)]
    public void ALimitAdmitsItsDigits(int limit, int kind, bool admitted) => Assert.That(FashionIsSuit(limit, kind), Is.EqualTo(admitted));
}

/// <summary>Looks that another server tells of while the player reads about them, and more than once.</summary>
public class LooksElsewhereTests : OwnServerTests
{
    void Own(int look, FashionType type) => Tell(() => Record(FashionUnLockRecord).AddRow(look, (int)type, 0L, 0L));

    /// <summary>
    /// The function is opened before the panel, and the cells come back in the order of the list.
    /// They are the live ones, so a test can hold on to one and see it change.
    /// </summary>
    FashionItem[] OpenWardrobe()
    {
        Open(AFMFunction.AFM_FASHION);
        var list = Show<FashionPanel>().uiComBind!.Get<UICommonBind>("RightView")!.Get<LoopList>("Vscr_Item")!;
        return [.. Enumerable.Range(list.firstCell, list.cellCount).Select(index => list.CellAt(index)!.Get<FashionItem>()!)];
    }

    [Test]
    public void ANewLookHasItsBadgeUntilItIsSeenWhereverTheRoleGoes()
    {
        // Travels first and looks only then, so both readings come after a change of scene: the
        // badge must outlast the first journey and must not return with the second.
        bool IsLitIn(int scene)
        {
            Travel(scene);
            _game.Run(1);
            return Instance.Get<RedPointControl>()!.GetRPNode("FashionPanel_12_RedPoint")!.ShowRed;
        }
        Open(AFMFunction.AFM_FASHION);
        Own(3121, FASHION_TYPE_CLOTH);
        var before = IsLitIn(12);
        // Opening and closing the wardrobe is enough for the look to count as seen.
        Show<FashionPanel>().HideSelf();
        Assert.That((before, IsLitIn(11)), Is.EqualTo((true, false)));
    }

    [Test]
    public void ALookThatComesIsMarkedWhileAnotherIsChosen()
    {
        // The cell is picked while its look is still locked and is then kept, so the mark has to
        // appear on that same cell without the wardrobe being opened again.
        var locked = OpenWardrobe().Last(static cell => !Role.IsFashionUnlock(cell.Data!.id));
        bool IsOwned() => locked.Get<UICommonBind>()!.Get<SceneObject>("HaveIt")!.activeSelf;
        var before = IsOwned();
        Own(locked.Data!.id, locked.Data.type);
        Assert.That((before, IsOwned()), Is.EqualTo((false, true)));
    }

    [Test]
    public void TheWardrobeChangesOnce()
    {
        // Exactly one cell must be chosen when the wardrobe opens; Single throws otherwise.
        var look = OpenWardrobe().Single(static cell => cell.GetInChildren<UIToggle>()!.isOn).Data!;
        static bool IsTold() => UI.GamePanels.Told.Length > 0;
        Own(look.id, look.type);
        Assert.That(IsTold());
        _game.Run(8); // until the same may be told again
        // Between clearing and refilling the look is missing for a moment. When its row returns it
        // is nothing new, so it must not be announced a second time.
        Renew(FashionUnLockRecord);
        _game.Run(1);
        Assert.That(IsTold(), Is.False);
    }
}
