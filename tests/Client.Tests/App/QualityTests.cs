/*
 * Checks how the picture quality is chosen from the name of the graphics chip, and what a change
 * of the settings sets off. The chip tests only compare names with results. The test of a change
 * loads its own table, sets LOW and then HIGH, and compares the camera, shadows, frame rate,
 * grass, sound and stored preference. Much of this is static state, so the tests put back what
 * would disturb others.
 */
namespace Vela.Client.Tests.App;

public class QualityTests
{
    /// <summary>
    /// Endings count as well as numbers: SGX 544MP is MIDDLE and SGX 544 is LOW. A name that fits
    /// nothing gives LOW.
    /// </summary>
    [TestCase("Adreno (TM) 640", GameQuality.HIGH)]
    [TestCase("Adreno (TM) 430", GameQuality.HIGH)]
    [TestCase("Adreno (TM) 506", GameQuality.MIDDLE)]
    [TestCase("Adreno (TM) 308", GameQuality.LOW)]
    [TestCase("Mali-G72", GameQuality.HIGH)]
    [TestCase("Mali-G52", GameQuality.MIDDLE)]
    [TestCase("Mali-G610", GameQuality.LOW)]
    [TestCase("Mali-T880", GameQuality.HIGH)]
    [TestCase("Mali-T830", GameQuality.MIDDLE)]
    [TestCase("Mali-T720", GameQuality.LOW)]
    [TestCase("Mali-450 MP", GameQuality.LOW)]
    [TestCase("PowerVR Rogue  GE8320", GameQuality.HIGH)]
    [TestCase("PowerVR Rogue G6200", GameQuality.MIDDLE)]
    [TestCase("PowerVR SGX 544MP", GameQuality.MIDDLE)]
    [TestCase("PowerVR SGX 554", GameQuality.MIDDLE)]
    [TestCase("PowerVR SGX 544", GameQuality.LOW)]
    [TestCase("NVIDIA Tegra 3", GameQuality.MIDDLE)]
    [TestCase("NVIDIA Tegra X1", GameQuality.HIGH)]
    [TestCase("Android Emulator OpenGL ES Translator (Any)", GameQuality.HIGH)]
    [TestCase("Somebody's 9000", GameQuality.LOW)]
    public void AChipTellsTheQualityThatSuitsIt(string chip, GameQuality quality)
    {
        Assert.That(DetectRenderQuality.CheckGPUAndroid(chip), Is.EqualTo(quality));
        // The check also sets the frame lock, .02 for a Mali and -1 for others, so a value left by
        // an earlier chip must be overwritten.
        Assert.That(SystemSetting.cpuFrameLock, Is.EqualTo(chip.StartsWith("Mali") ? .02f : -1));
    }

    /// <summary>
    /// Neither name is in the list. The first gets the value listed for the Adreno, the second the
    /// one for the emulator, whose entry ends in dots and stands for a longer name.
    /// </summary>
    [TestCase("llvmpipe (LLVM 15)", "a phone's chip")]
    [TestCase("Some Card", "a desktop")]
    public void ChipsAreListedByTheBeginningOfLongNames(string chip, string known)
    {
        Device.GraphicsName = chip;
        Assert.That(new GPUInfos { names = ["Adreno (TM) 506", "Android Emulator ..."], values = ["a phone's chip", "a desktop"] }.GetValue(), Is.EqualTo(known));
        Device.GraphicsName = null!;
    }

    [Test]
    public void AChangeReachesTheRendererAndTheListeners()
    {
        // Each list is read at the number of the quality, counted from 0: LOW is 1 and HIGH is 3.
        // So the frame rate goes from 30 to 50, while "1,2" has a number for LOW only and the
        // sound stays at 2.
        TestTables.Load<GameConstClientData>("""[["ID","sValue"],["Quality_FrameRate","20,30,40,50"],["Quality_Sound","1,2"],["Quality_GrassDensity","0,0,0.5,0.8"]]""");
        var eye = World.PictureTests.Eye().sceneObject;
        var told = new List<object?>();
        UserDelegate.OnCallBack note = args => told.Add(args![0]);
        SystemSetting.ImageQuality = GameQuality.LOW;
        // Added after LOW is set, so the listener hears of HIGH alone, and just once although it
        // is set twice.
        SystemSetting.imageQualityCallback.AppendCalls(note);
        var low = (Camera.Main!.resolutionScale, Atmosphere.shadowSize, GameWindow.TargetFrameRate);
        var lowGrass = (DetailRenderer.dynamicDetail, DetailRenderer.detailDensity);
        SystemSetting.ImageQuality = GameQuality.HIGH;
        SystemSetting.ImageQuality = GameQuality.HIGH;
        Assert.Multiple(() =>
        {
            Assert.That(low, Is.EqualTo((.7f, 0, 30)));
            Assert.That((Camera.Main!.resolutionScale, Atmosphere.shadowSize, GameWindow.TargetFrameRate), Is.EqualTo((1f, 2048, 50)));
            Assert.That((lowGrass, (DetailRenderer.dynamicDetail, DetailRenderer.detailDensity)), Is.EqualTo(((false, 0f), (true, .8f))));
            Assert.That(SystemSetting.soundNum, Is.EqualTo(2), "a list without a number for this quality changes nothing");
            Assert.That(told, Is.EqualTo(new object[] { GameQuality.HIGH }));
            Assert.That(Preferences.GetInt("ImageQuality"), Is.EqualTo(3));
        });
        SystemSetting.imageQualityCallback.RemoveCalls(note);
        EngineObject.DestroyNow(eye);
        EngineObject.DestroyNow(CookShaders.Instance!.sceneObject);
        TemplateManager.UnInit();
        (GameWindow.TargetFrameRate, Atmosphere.shadowSize) = (0, 1024);
    }

    [Test]
    public void AVolumeChangesInStepsOfATenth()
    {
        SystemSetting.LoadDefaultConfig();
        SystemSetting.MusicVoice = .5f;
        SystemSetting.MusicVoice = .54f;
        Assert.That(SystemSetting.MusicVoice, Is.EqualTo(.5f));
        SystemSetting.MusicVoice = .63f;
        // Above 1 the value is not cut to 1 but ignored, so .6 from the step before remains, in
        // the preferences too.
        SystemSetting.MusicVoice = 1.2f;
        Assert.That((SystemSetting.MusicVoice, Preferences.GetFloat("MusicVoice")), Is.EqualTo((.6f, .6f)));
    }
}
