/*
 * Builds a small scene file in memory and checks how GameScene reads it: with the usual values
 * where blocks are missing, with a tagged block, with large sizes, and cut short. Plain writes the
 * fields in the order the reader expects, and the tests vary its result through its parameters or
 * by changing bytes at known offsets.
 */
namespace Vela.Client.Tests.World;

public class SceneFileTests
{
    /// <summary>A scene file with nothing that may be missing, up to the number of its lightmaps.</summary>
    static byte[] Plain(Action<BinaryWriter>? afterHeader = null, int lastId = 0)
    {
        var file = new MemoryStream();
        var to = new BinaryWriter(file);
        void Floats(int count, float value = 1)
        {
            for (; count > 0; count--)
                to.Write(value);
        }
        to.Write(42); // id, sizes of regions and tiles
        to.Write(90);
        to.Write(30);
        Floats(2, 50); // heights
        // Tagged blocks belong here, between the heights and the camera; anywhere else they would
        // shift the fields after them.
        afterHeader?.Invoke(to);
        Floats(4); // camera
        Floats(4, .25f); // ambient light
        Floats(9); // the sun's light
        Floats(4); // its shadow
        Floats(12); // colours
        to.Write(""); // the ground's picture
        Floats(2);
        to.Write(0);
        Floats(1);
        to.Write(lastId);
        Floats(3, 70); // distances
        to.Write(0); // lightmaps
        return file.ToArray();
    }

    /// <summary>
    /// The main scene is static, so one left over would reach into the next test.
    /// </summary>
    [TearDown]
    public void End() => GameScene.mainScene?.Destroy();

    [Test]
    public void WhatIsMissingIsAsUsual()
    {
        var scene = new GameScene().Read(Plain());
        var config = scene.terrainConfig;
        // 90 / 30 gives 3 tiles a side. Without a block for columns the scene is 3 regions wide, 3
        // * 90 = 270.
        Assert.That((scene.sceneID, config.tileCountPerSide, config.sceneWidth, scene.unitIdCount, config.tileCullingDistance, config.dynamiCullingDistance, config.navGridId, scene.readCompalte),
            Is.EqualTo((42, 3, 270, 1, 70f, 15f, 42, true)));
        Assert.That(Atmosphere.ambientLight.R, Is.EqualTo(.25f));
    }

    [Test]
    public void ABlockIsReadByItsTag()
    {
        var scene = new GameScene().Read(Plain(static to =>
        {
            to.Write(10001); // columns and rows of regions
            to.Write(5);
            to.Write(1);
        }, lastId: 7));
        // Five columns and one row of regions of 90 make 450 by 90.
        Assert.That((scene.terrainConfig.sceneWidth, scene.terrainConfig.sceneHeight, scene.unitIdCount), Is.EqualTo((450, 90, 7)));
    }

    /// <summary>As large as its file can hold: a broken one asks for as much.</summary>
    [TestCase(10_000_000, true)]
    [TestCase(1000, false)]
    public void AWideSceneWithManyLightmapsOpens(int length, bool opens)
    {
        const int regionSize = 720, lightmaps = 65;
        var file = Plain();
        // The region size follows the 4 bytes of the id, and the number of lightmaps is the last 4
        // bytes. It must be patched before the resize moves the end.
        BitConverter.TryWriteBytes(file.AsSpan(4), regionSize);
        BitConverter.TryWriteBytes(file.AsSpan(file.Length - 4), lightmaps);
        // The plain file has 189 bytes, so both lengths only add zeros behind it.
        Array.Resize(ref file, length);
        var scene = new GameScene();
        if (opens)
            Assert.That((scene.Read(file).terrainConfig.sceneHeightmapResolution, scene.lightmapCount), Is.EqualTo((3 * regionSize, lightmaps)));
        else
            Assert.That(() => scene.Read(file), Throws.InstanceOf<InvalidDataException>());
        scene.Destroy();
    }

    [Test]
    public void ABrokenFileMakesNoScene()
    {
        var whole = Plain();
        Assert.Multiple(() =>
        {
            // Cuts at 0, 7, 14 and so on up to 182 of the 189 bytes, so the end falls into many
            // different fields.
            for (var length = 0; length < whole.Length; length += 7)
            {
                var scene = new GameScene();
                // A read past the end throws EndOfStreamException, which is an IOException;
                // InvalidDataException isn't one and has to be allowed separately.
                Assert.That(() => scene.Read(whole[..length]), Throws.InstanceOf<IOException>().Or.InstanceOf<InvalidDataException>(), $"{length} bytes");
                scene.Destroy();
            }
        });
    }
}
