namespace Vela.Client;

/// <summary>Something to wear: meshes that the wearer's own bones move.</summary>
public class SkinData : DataAsset
{
    [Authored] public List<Skin> skins { get; set; } = [];

    public class Skin
    {
        public const byte NoBone = 255;

        public string name = "";
        /// <summary>For each bone of the mesh, its place among <see cref="Avatar.BoneNames"/>.</summary>
        public byte[] boneNames = [];
        public Mesh? mesh;
        public Material? mat;
        /// <summary>The bone that it goes with as a whole.</summary>
        public byte rootBoneName = NoBone;
        /// <summary>Spring bones that let it swing, by their numbers.</summary>
        public int[] dynamicBoneIds = [];
        public ExtraBind[] bindings = [];
    }

    /// <summary>Something more that comes with a skin, at a point of the figure.</summary>
    public class ExtraBind
    {
        public string point = "";
        public SceneObject? template;
    }
}
