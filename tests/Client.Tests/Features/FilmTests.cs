/*
 * Starts films, lets the game run until SequenceControl disables itself, and then compares the
 * callbacks heard and the state of the world with what is expected. Most tests go through Ask,
 * which notes a name in _heard when its film ends, then RunToEnd and AssertWorldIsBack. Others
 * hand hand-made scene objects to FilmCast, or let the server begin the film, so that no name is
 * noted. The tests work on the shared objects behind Instance, which is why a film has to leave
 * nothing of itself there.
 */
using static Vela.Client.SequenceControl;

namespace Vela.Client.Tests.Features;

/// <summary>Whatever happens to a film: its asker hears once that it is over, and the player has the world again.</summary>
public class FilmTests : InWorldTests
{
    /// <summary>
    /// Limit for a single wait, not for a test: one that waits twice may take twice as long.
    /// </summary>
    const float LongestFilm = 30;

    static SequenceControl Films => Instance.Get<SequenceControl>()!;
    /// <summary>
    /// Each read makes a new row, so a list with Flight in it twice holds two rows that share ID 1
    /// and the resource.
    /// </summary>
    static TplCG Flight => new() { ID = 1, Resource = "Arrival" };
    static TplCG Homecoming => new() { ID = 2, Resource = "Homecoming" };

    readonly List<string> _heard = [];

    /// <summary>
    /// NUnit by default runs the tests of a class on one instance, so names from the test before
    /// would otherwise still be in the list.
    /// </summary>
    [SetUp]
    public void BeginAnew() => _heard.Clear();

    /// <summary>
    /// The callback is appended after StartCG because a film that takes another's place silences
    /// the callbacks of the one it replaces; appended earlier, the new name could go with them.
    /// </summary>
    void Ask(string name, CGMode mode, params Args args)
    {
        Films.StartCG(mode, args);
        Films.onCGCompleteCallbacks.AppendCalls(_ => _heard.Add(name));
    }

    void Ask(string name, params TplCG[] rows) => Ask(name, CGMode.SpecialCG, rows.ToList());

    void RunToEnd() => RunUntil(static () => !Films.enabled);

    /// <summary>Each part of a film takes only a moment.</summary>
    void RunUntil(Func<bool> reached) => _game.RunUntil(() =>
    {
        // Looked up again at each check, as the timeline of a part may not be there yet when the
        // wait begins. Tests that need a film at its full length call _game.RunUntil or _game.Run
        // directly, which leave the length alone.
        if (SceneObject.Find("Sequence")?.Get<Timeline>() is { } movie)
            movie.length = .3f;
        return reached();
    }, LongestFilm);

    void AssertWorldIsBack(params string[] heard)
    {
        // The extra .1 lets things settle that are put back a little later, and lets a callback
        // that is called twice show up before the names are compared, in order and number.
        _game.Run(.1);
        Assert.That(_heard, Is.EqualTo(heard));
        Assert.That(Instance.Get<FirstPersonCameraControl>()!.CameraRender, "the world is drawn");
        Assert.That(UIManager.hudCamera!.enabled, "names show");
        Assert.That(UIManager.visibleCount, Is.Zero);
        Assert.That(UIManager.HasPanel<CGPanel>(), Is.False, "nothing lies over the screen");
        Assert.That(UIManager.IsMainPanelCovered, Is.False, "the main screen is there");
        Assert.That(Role.JoyControl, "the stick moves the role");
        Assert.That(AudioListener.Active, Is.SameAs(Role.al), "the role hears");
        Assert.That(Instance.Get<FrameDriver>()!.inCG, Is.False);
        Assert.That(SceneObject.Find("Sequence") == null, "nothing of the film is left");
        // A timer left behind could cut short a later film, since TotalTime ends the film that is
        // playing.
        Assert.That(TimerManager.IsHaveTimer(CGTotalTimer), Is.False);
        Assert.That(Films.isTotlePlaying, Is.False);
    }

    /// <summary>
    /// Requests that lack something or repeat themselves: an ID without a row, no arguments, a
    /// resource that can't be found, alone or between two good parts. Each must still end with
    /// exactly one call. The names become "FilmUnknown", "FilmWithoutRows" and so on.
    /// </summary>
    static IEnumerable<TestCaseData> Odd()
    {
        yield return Case("Unknown", CGMode.LocalCG, 999_999);
        yield return Case("WithoutRows", CGMode.Test);
        yield return Case("OfATaskWithoutOne", CGMode.TaskCG, 100101);
        // The cast makes this one argument that is null; a bare null would be taken for the whole
        // argument list.
        yield return Case("OfNothing", CGMode.Single, (object?)null);
        yield return Case("Missing", CGMode.SpecialCG, new List<TplCG> { new() { ID = 1, Resource = "Nowhere" } });
        yield return Case("MissingInTheMiddle", CGMode.SpecialCG, new List<TplCG> { Flight, new() { ID = 3, Resource = "Nowhere" }, Homecoming });
        yield return Case("TwiceTheSame", CGMode.SpecialCG, new List<TplCG> { Flight, Flight });
        yield return Case("WithoutItsActor", CGMode.LocalCG, 12, new AssemblerControl.AssembleRoleForCustom { boneId = 65000, job = 1, sex = 1 });
        yield return Case("PartnersWithoutValues", CGMode.MarriedCG, 12);

        static TestCaseData Case(string name, CGMode mode, params Args args) => new TestCaseData(mode, args).SetName("Film" + name);
    }

    [ChangesNothing]
    [TestCaseSource(nameof(Odd))]
    public void OddFilmsEndToo(CGMode mode, Args args)
    {
        Ask("film", mode, args);
        // The end has to come in a later run of the game: inside StartCG it would find nobody to
        // tell, as Ask appends the callback only afterwards.
        Assert.That(_heard, Is.Empty, "the asker was still busy");
        RunToEnd();
        AssertWorldIsBack("film");
        _game.TakeErrors(); // what isn't there is in the log
    }

    [Test]
    public void WhoeverWasSentOffJustBeforeAFilmGoesWhenItIsOver()
    {
        Role.SentAt = Clock.RealTime;
        Role.AutoMove(GameSceneManager.sceneID.ToString(), 0, 0, 40, 1, null, 0, CRoleObject.AutoMoveMode.FOOT);
        Ask("film", Flight);
        _game.Run(.1);
        // The film interrupts the walk. The test doesn't call AutoMove again, so the true after
        // RunToEnd shows that the film's end took the walk up again.
        Assert.That(Role.InAIMove, Is.False);
        RunToEnd();
        Assert.That(Role.InAIMove);
    }

    [Test]
    public void WhatStandsOnTheGroundDoesSoInTheFirstPicture()
    {
        var stage = new SceneObject("Stage");
        stage.transform.position = new(20, -50, 10);
        stage.Add<OnGround>();
        // No run of the game lies between Add and this check, so the height must be right as soon
        // as the component is there. It is sampled at x 20 and z 10, where the stage stands, while
        // the stage began at -50.
        Assert.That(stage.transform.position.Y, Is.EqualTo(GameSceneManager.scene!.SampleHeight(new(20, 0, 10), interpolation: true)).Within(.01f));
        EngineObject.DestroyNow(stage);
    }

    [Test]
    public void ThreePartsEndOnce()
    {
        Ask("film", Flight, Homecoming, Flight);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        // These are the opposite of what AssertWorldIsBack demands, so the check at the end proves
        // that things were put back and not merely left untouched.
        Assert.That(Instance.Get<FirstPersonCameraControl>()!.CameraRender, Is.False);
        Assert.That(UIManager.visibleCount, Is.EqualTo(1));
        Assert.That(Role.JoyControl, Is.False);
        RunToEnd();
        AssertWorldIsBack("film");
    }

    [Test]
    public void RowsInACircleEndWhereTheyBegan()
    {
        var table = TestTables.Make<CGData>("""[["ID","NextCGID"],[1,2],[2,3],[3,1],[4,4],[5,99]]""");
        // From 1 the chain runs 1, 2, 3 and stops because 3 points back to 1; 4 points to itself
        // and comes once; 5 points to 99, which has no row, so it stands alone; starting at 99
        // gives nothing.
        Assert.That(new[] { 1, 4, 5, 99 }.Select(first => string.Join(' ', table.GetCGList(first, []).Select(static row => row.ID))), Is.EqualTo((string[])["1 2 3", "4", "5", ""]));
    }

    [Test]
    public void ItTakesThePlaceOfWordsToo()
    {
        Ask("words", new TplCG { ID = 1, Resource = "Arrival", Word = "Arrival,3", TotalTime = 5 });
        _game.Run(2);
        Ask("film", Flight);
        _game.Run(2);
        Assert.That(UIManager.GetPanelScript<CGPanel>()!.IsBlack, Is.False, "the film can be seen");
        // 2 + 2 + 3 = 7 is past the TotalTime of 5 of the replaced film. Were its timer still
        // running, it would have ended Flight and "film" would be in the list.
        _game.Run(3);
        Assert.That(_heard, Is.Empty, "the time of the other one doesn't count");
        RunToEnd();
        AssertWorldIsBack("film");
    }

    /// <summary>The one of the scene, and one of the server's.</summary>
    [TestCase(0)]
    [TestCase(.5f)]
    public void ItsOwnWordsTakeThePlaceOfOthers(float seconds)
    {
        Ask("words", new TplCG { ID = 1, Resource = "Arrival", Word = "Arrival,3" });
        _game.Run(seconds);
        Ask("film", new TplCG { ID = 1, Resource = "Arrival", Word = "Arrival,3" });
        _game.Run(2);
        // Both films bring the same words, so a part left over from the first would make two.
        // After .5 the first may already have put its words up; with 0 the second follows right
        // away.
        Assert.That(UIManager.GetPanelScript<CGPanel>()!.sceneObject.FindChild("WordPart")!.transform.childCount, Is.EqualTo(1));
        RunToEnd();
        AssertWorldIsBack("film");
    }

    [Test]
    public void ItGoesOnWhereItsWordsAreTakenAway()
    {
        Ask("film", new TplCG { ID = 1, Resource = "Arrival", Word = "Arrival,3" });
        _game.Run(2);
        Assert.That(UIManager.GetPanelScript<CGPanel>()!.IsBlack);
        // Takes the panel away while the film's words are on it; RunToEnd gets through only if the
        // film no longer waits for them.
        UIManager.HideAllPanel(all: true);
        RunToEnd();
        AssertWorldIsBack("film");
    }

    [Test]
    public void ItEndsWhenItsTimeIsOverAndSoDoesTheNext()
    {
        var film = new TplCG { ID = 1, Resource = "Arrival", TotalTime = 2 };
        Ask("film", film);
        Films.onCGCompleteCallbacks.AppendCalls(_ => Ask("next", film));
        // Two films of 2 need about 4, which fits the limit of 5. Films must stay enabled between
        // them, or the wait would stop before "next" is heard. The timelines aren't shortened
        // here, so it is TotalTime that is put to the test.
        _game.RunUntil(static () => !Films.enabled, 5);
        AssertWorldIsBack("film", "next");
    }

    [Test]
    public void ASecondOneTakesItsPlaceAndFurtherOnesWait()
    {
        // Of five requests the first two are replaced and never heard of: "second" takes the place
        // of "first" while that plays, and "third" and "fourth" queue up behind it.
        Ask("while the next one is asked for", Flight);
        Ask("first", Flight);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        Ask("second", Flight);
        Assert.That(Films.isTotlePlaying);
        Ask("third", CGMode.LocalCG, 11, Role.GetAssemblerInfo());
        Ask("fourth", Flight);
        _game.Run(1);
        Films.StopAllCG(false); // skipped: the next one begins
        // Checked without a run in between: the callback is called from within StopAllCG, which
        // ends only the playing film and leaves the queue.
        Assert.That(_heard, Is.EqualTo((string[])["second"]));
        RunUntil(() => _heard.Count == 3);
        AssertWorldIsBack("second", "third", "fourth");
    }

    [Test]
    public void ItDoesNotKeepTheCardsOfTheOneBefore()
    {
        Ask("replaced", CGMode.LocalCG, 1001);
        // The film keeps its own length here, since at .3 it might be over before its cards come
        // up.
        _game.RunUntil(static () => UIManager.HasPanel<QTEPanel>(), LongestFilm);
        UIManager.GetPanelScript<CGPanel>()!.ShowBossInfo("600003");
        Ask("film", Flight);
        _game.Run(2);
        Assert.That(UIManager.HasPanel<QTEPanel>(), Is.False);
        Assert.That(UIManager.GetPanelScript<CGPanel>()!.sceneObject.FindChild("Name")!.activeInHierarchy, Is.False);
        RunToEnd();
        AssertWorldIsBack("film");
    }

    [Test]
    public void WhoHearsOfItsEndMayAskForTheNext()
    {
        Ask("film", Flight);
        // Runs after the callback from Ask and from within StopAllCG, so a film is asked for while
        // another is just being ended. It must not be lost in that clean-up.
        Films.onCGCompleteCallbacks.AppendCalls(_ => Ask("next", Homecoming));
        _game.Run(1);
        Films.StopAllCG(false);
        RunToEnd();
        AssertWorldIsBack("film", "next");
    }

    [Test]
    public void ItEndsWithTheScene()
    {
        Ask("replaced", Flight);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        Ask("film", Flight);
        Ask("waiting", Flight);
        _game.Run(1);
        ServerRole.World.Console.Run("scene 12");
        _game.RunUntil(static () => GameSceneManager.sceneID == 12 && Role is { IsRoleReady: true });
        // The playing film and the waiting one are both told, in whichever order; "replaced" stays
        // silent.
        Assert.That(_heard, Is.EquivalentTo((string[])["waiting", "film"]));
        // The order was left open, so the names are compared with a copy of themselves. The copy
        // is made before the .1 that AssertWorldIsBack runs, so a name heard late still fails.
        AssertWorldIsBack([.. _heard]);
    }

    [Test]
    public void ItEndsWithTheLine()
    {
        Ask("film", Flight);
        _game.Run(1);
        _game.Network.Cut();
        // The old role is still ready just after the cut. Without waiting for it to go, the next
        // wait would be over at once.
        _game.RunUntil(static () => ObjectManager.mRole is not { IsRoleReady: true });
        _game.RunUntil(static () => ObjectManager.mRole is { IsRoleReady: true });
        Assert.That(_game.Waiting, Is.Null, "nobody waits for the line any more");
        AssertWorldIsBack("film");
    }

    [Test]
    public void APageThatCoversTheWorldStillDoesSoAfterwards()
    {
        var view = Instance.Get<FirstPersonCameraControl>()!;
        UIManager.CreatePanel<TitlePanel>();
        _game.RunUntil(static () => UIManager.HasPanel<TitlePanel>());
        Ask("film", Flight);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        Films.StopAllCG(true);
        // The film is over, but the title page still covers the world, so the camera stays off
        // until that page is hidden.
        Assert.That((view.CameraRender, UIManager.HasPanel<TitlePanel>()), Is.EqualTo((false, true)));
        UIManager.HidePanel(nameof(TitlePanel));
        AssertWorldIsBack("film");
    }

    [Test]
    public void TheMusicOfTheSceneComesBack()
    {
        const string ofFilm = "24051";
        var ears = Camera.Main!.sceneObject;
        Ask("film", CGMode.LocalCG, 1001);
        _game.RunUntil(() => SoundControl.Isplaying(ears, ofFilm));
        Assert.That(Music(), Is.EqualTo((string[])[ofFilm]));
        Films.StopAllCG(false);
        _game.Run(1);
        Assert.That(Music(), Has.Length.EqualTo(1).And.None.EqualTo(ofFilm));

        // Goes through all rows of type Music and not just the film's, so a second piece playing
        // beside it is noticed as well.
        string[] Music() => [.. TemplateManager.GetTemplateData<SoundsData>()!.GetAll().Where(static row => row.Type == SoundsTpl.Music).Select(static row => row.GetKey().ToString()).Where(id => SoundControl.Isplaying(ears, id))];
    }

    /// <summary>
    /// A couple reads job,sex;job,sex, with 1 for a man and 2 for a woman. A man and a woman come
    /// out with the man first, whichever order they were given in; two of the same sex keep their
    /// order.
    /// </summary>
    [TestCase("1,1;5,2", ExpectedResult = "1,1;5,2", TestName = "AManAndAWomanHaveTheirPlaces")]
    [TestCase("15,2;4,1", ExpectedResult = "4,1;5,2", TestName = "AWomanAndAManHaveTheirPlaces")]
    [TestCase("4,2;1,2", ExpectedResult = "4,2;1,2", TestName = "TwoWomenHaveTheirPlaces")]
    [TestCase("5,1;5,1", ExpectedResult = "5,1;5,1", TestName = "TwoMenHaveTheirPlaces")]
    public string PartnersStandWhereTheyBelong(string couple)
    {
        // "15,2;4,1" becomes 15, 2, 4, 1; the remainder by 10 turns job 15 into 5, and the man,
        // 4,1, then takes the first place.
        var values = couple.Split(',', ';').Select(int.Parse).ToArray();
        var film = new FilmRequest(CGMode.MarriedCG) { Couple = (values[0] % 10, values[1], values[2] % 10, values[3]) };
        return string.Join(';', new[] { 1, 2 }.Select(place => FilmCast.Partner(film, place)!).Select(static look => $"{look.job},{look.sex}"));
    }

    [Test]
    public void TheOwnRoleWearsInAFilmWhatItWoreWhenThatBegan()
    {
        // Describes clothes by the number of vertices in each part's mesh. A mesh that has been
        // unloaded counts as 0, so lost clothes show up as a difference.
        static int[] Worn(SceneObject? figure)
        {
            var parts = figure!.All<SkinnedMeshRenderer>();
            return [.. parts.Select(static part => part.mesh.Alive()?.Positions.Count ?? 0)];
        }
        var before = Worn(Role.mFBX);
        Ask("film", CGMode.LocalCG, 100103);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        Assert.That(Worn(SceneObject.Find("Listener")), Is.EqualTo(before).And.Not.Empty);
        Assert.That(SceneObject.Find("Listener")!.GetInChildren<SkinnedMeshRenderer>()!.materials.Count(static one => one.IsAlive()), Is.EqualTo(1), "it isn't seen through walls");
        ServerRole.Object.SetPropInt("Cloth", 13101);
        _game.Run(4);
        // Drops what nobody holds any more. The old clothes are now worn only by the figure in the
        // film, which must keep them from being unloaded.
        GameResource.ResourceManager.UnloadUnusedAssets();
        var after = Worn(Role.mFBX);
        Assert.That(after, Is.Not.EqualTo(before), "it has changed");
        Assert.That(Worn(SceneObject.Find("Listener")), Is.EqualTo(before), "but not in the film");
        Films.StopAllCG(true);
        AssertWorldIsBack("film");
        Assert.That(Worn(Role.mFBX), Is.EqualTo(after), "and the role keeps what it has");
    }

    [Test]
    public void ThingsGoByTheJobOfTheRole()
    {
        // Only the first of the five entries names a model, so the thing appears only if that
        // entry is the one picked for the role.
        static USeqDynamicUnits.USeqChildUnit Thing(string path, string model) => new() { path = path, childPos = new(1, 2, 3), childMale = [model, "", "", "", ""] };
        var sequence = new SceneObject("Sequence of a test");
        new SceneObject("Hand").transform.SetParent(sequence.transform);
        sequence.Add<USeqDynamicUnits>().childMObjs = [Thing("Hand/Lamp", "Howler"), Thing("Chest", "Clove"), Thing("Gone", "Nobody")];
        var film = new FilmRequest(CGMode.Test) { Rows = [Flight] };
        FilmCast.AssembleModels(film, sequence);
        Assert.That(film.ActorsComing, Is.Positive, "nobody stands ready for the one who is missing");
        // The count must come down to 0 although "Nobody" can't be found, or a film would wait for
        // that model without end.
        _game.RunUntil(() => film.ActorsComing == 0);
        Assert.That(sequence.transform.Find("Hand/Lamp")?.localPosition, Is.EqualTo(new Vector3(1, 2, 3)));
        Assert.That(sequence.transform.Find("Chest")?.localPosition, Is.EqualTo(new Vector3(1, 2, 3)));
        Assert.That(sequence.transform.Find("Gone") == null);
        Assert.That(_game.TakeErrors(), Is.Not.Empty);
    }

    [Test]
    public void WhoeverIsBroughtAlongPlaysInEachPartOfAFilm()
    {
        var film = new FilmRequest(CGMode.LocalCG) { Rows = [Flight, Homecoming] };
        film.Actors.Add(Role.GetAssemblerInfo()!);
        var parts = new[] { "First", "Second" }.Select(static name => new SceneObject(name)).ToArray();
        foreach (var part in parts)
        {
            part.Add<USeqDynamicUnits>().mDynamicUnitList = [new() { unitType = CGUnitType.DynamicNpc }];
            FilmCast.AssembleModels(film, part);
        }
        _game.RunUntil(() => film.ActorsComing <= 0);
        Assert.That(parts.Select(static part => part.transform.childCount), Is.All.EqualTo(1));
        // Fetched while the figure still stands under its part, since Dismiss takes it away from
        // there.
        var figure = parts[0].GetInChildren<Animator>()!;
        // Comes before Dismiss so that there is something to undo: the figure is used again in the
        // world and has to fire its events there.
        FilmCast.CloseFrameEvent(parts[0]);
        foreach (var part in parts)
            FilmCast.Dismiss(part);
        Assert.That(figure.firesEvents, "in the world it will be somebody else's");
    }

    [TestCase(1, "13001")]
    [TestCase(2, "13002")]
    public void WomenHearASoundOfTheirOwn(int sex, string heard)
    {
        ServerRole.Object.SetPropInt("Sex", sex);
        Ask("film", Flight);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        // The first id is for sex 1, the second for sex 2. The check lists which of the two play
        // at the sequence, so hearing both fails too.
        Instance.Get<SequenceDelegate>()!.mPlaySoundDelegate!(true, ["13001", "13002"]);
        Assert.That(new[] { "13001", "13002" }.Where(static id => SoundControl.Isplaying(SceneObject.Find("Sequence"), id)), Is.EqualTo((string[])[heard]));
    }

    [Test]
    public void WhatAFilmSwitchesIsAsBeforeAfterwards()
    {
        Ask("film", Flight);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        var (shake, other) = (Camera.Main!.sceneObject.Get<CameraShake>()!, new SceneObject("Other"));
        void Play(string part)
        {
            var timeline = new SceneObject("Timeline").Add<Timeline>();
            var add = timeline.sceneObject.Add<ComponentAdd>();
            (add.mComponetName, add.bDisableCamera, add.affectedObject) = (part, true, other);
            timeline.Play();
        }
        Play(nameof(CameraShake));
        Play(nameof(Bloom)); // whatever stands on an object, as glow does
        Play(nameof(Material)); // which doesn't
        // The camera's own shake is off while the film runs, and the other object has gained both
        // components; the name that is no component does no harm.
        Assert.That((shake.enabled, other.Get<CameraShake>() != null, other.Get<Bloom>() != null), Is.EqualTo((false, true, true)));
        Films.StopAllCG(false);
        Assert.That(shake.enabled);
    }

    /// <summary>Beasts leave whoever listens alone.</summary>
    [Test]
    public void TheServerKnowsWhoListens()
    {
        const int talk = 100101;
        Instance.Get<DialogControl>()!.StartCommonDialog(talk, 0, 0, null, auto: false);
        // The server hears of the talk with some delay, so its flag is waited for, both when it
        // rises and when it falls.
        RunUntil(() => ServerRole.IsListening);
        UIManager.GetPanelScript<TaskDialoguePanel>()!.EndDialogue(bDouble: false);
        RunUntil(() => !ServerRole.IsListening);
    }

    [Test]
    public void TheServerHearsOfItsOwnFilm()
    {
        ServerRole.ShowFilm(12);
        Assert.That(ServerRole.WatchesFilm);
        _game.RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        RunUntil(() => !ServerRole.WatchesFilm);
        _game.Run(.1);
        // No names are expected, because the server began this film and Ask never appended a
        // callback.
        AssertWorldIsBack();
    }

    [Test]
    public void WhoeverHasSeenABossEnterStandsBeforeHimOnTheGround()
    {
        const int film = 1001, task = 121001, howler = 600003;
        Do("level 6", 0);
        Do("set me Wing 3601", 0);
        ServerRole.Put(new(37, 37));
        RunUntil(static () => ObjectManager.FindCNpcObjectByNpcID(howler)?.mFBX != null);
        Assert.That(ServerRole.TakeOff());
        Do($"task {task}", 3);
        // The role is in the air after TakeOff, so the task's film has to hold back until Land.
        Assert.That(ServerRole.WatchesFilm, Is.False, "afterwards he would still hang there");
        ServerRole.Land();
        RunUntil(static () => Instance.Get<FrameDriver>()!.inCG);
        Assert.That(Films.curCGInfo?.ID, Is.EqualTo(film));
        RunToEnd();
        _game.Run(2);

        var boss = ObjectManager.FindCNpcObjectByNpcID(howler)!;
        Assert.That(Instance.Get<LockTargetControl>()!.LockTarget, Is.EqualTo(boss));
        // Height is taken out of both directions, so only the bearing on the ground counts. A
        // product above .9 means they lie less than about 26 degrees apart.
        var (way, ahead) = (Vector3.Normalize((boss.Position - Role.Position) with { Y = 0 }), Vector3.Normalize(Camera.Main!.transform.forward with { Y = 0 }));
        Assert.That(Vector3.Dot(way, ahead), Is.GreaterThan(.9f), "the player looks at him");
    }
}
