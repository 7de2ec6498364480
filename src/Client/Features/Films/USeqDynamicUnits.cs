namespace Vela.Client;

/// <summary>Who somebody in a film is.</summary>
public enum CGUnitType
{
    None,
    /// <summary>The player's own role, as it looks now.</summary>
    MainRole,
    /// <summary>One of the scene's people or beasts.</summary>
    StaticNpc,
    /// <summary>One of a couple.</summary>
    MarriedRole,
    /// <summary>Somebody whom the film's asker brings along.</summary>
    DynamicNpc,
}

public enum UnitLayer { Default, Sequencer }

/// <summary>On a film's sequence: the places of those who depend on the player. What goes by job has a place for each, from 1 on.</summary>
public sealed class USeqDynamicUnits : Component
{
    const int Jobs = 5;

    public sealed class USeqDynamicUnit
    {
        public CGUnitType unitType;
        /// <summary>Names of controllers, for men and for women.</summary>
        public string[] animationControlMale = Texts(), animationControlFemale = Texts();
        public string unitName = "";
        public Vector3 unitPos, unitEulerAngles, unitScale = Vector3.One;
        /// <summary>Films may say so; nobody's name is drawn in them.</summary>
        public bool needHeadName;
        public Vector3 headNamePoint;
        /// <summary>The own role leaves them off, where they would hide others.</summary>
        public bool withoutWings;
        /// <summary>Which of a couple: 1 for the man, of two men the first.</summary>
        public int sex;
        /// <summary>That of one of the scene's people; or the name of a model of films.</summary>
        public string modelPath = "";
        public UnitLayer layer;
        public USeqList[] effMale = Lists<USeqList>(), effFemale = Lists<USeqList>();
        public USeqStringList[] effNodeMale = Lists<USeqStringList>(), effNodeFemale = Lists<USeqStringList>();
    }

    /// <summary>A thing that goes by the role's job.</summary>
    public sealed class USeqChildUnit
    {
        /// <summary>Where it comes to, and what it is called there.</summary>
        public string path = "";
        public Vector3 childPos;
        public string[] childMale = Texts(), childFemale = Texts();
    }

    /// <summary>Numbers of effects.</summary>
    public sealed class USeqList { public int[] list = []; }
    /// <summary>Names of effects on the model itself.</summary>
    public sealed class USeqStringList { public string[] list = []; }

    [Authored] public List<USeqDynamicUnit> mDynamicUnitList { get; set; } = [];
    [Authored] public Camera? mCamera { get; set; }
    /// <summary>Paths to which objects of the sequence move when it begins: "Way/Hero" takes the Hero, wherever he is, to the Way.</summary>
    [Authored] public List<string> childObjs { get; set; } = [];
    [Authored] public List<USeqChildUnit> childMObjs { get; set; } = [];

    static string[] Texts() => ["", "", "", "", ""];
    static T[] Lists<T>() where T : new() => [.. Enumerable.Range(0, Jobs).Select(static _ => new T())];

    /// <summary>What a man or a woman of a job has in these lists.</summary>
    internal static T? Of<T>(T[] male, T[] female, int sex, int job) => (sex == 1 ? male : female).ElementAtOrDefault(job - 1);
}

/// <summary>Keeps somebody who walks through a film on the ground of the scene.</summary>
public sealed class OnGround : Script
{
    protected override void Enabled() => LateFrame(); // a film's first picture is taken before

    protected override void LateFrame()
    {
        if (GameSceneManager.scene is { } scene)
            transform.position = transform.position with { Y = scene.SampleHeight(transform.position, interpolation: true) };
    }
}

/// <summary>Gives a copied figure meshes and materials of its own: the original may change its clothes, and then destroys them.</summary>
sealed class OwnClothes : Component
{
    readonly List<Mesh> _meshes = [];

    public void Take()
    {
        var renderers = new List<SkinnedMeshRenderer>();
        sceneObject.GetAll(renderers, children: true, inactive: true);
        foreach (var renderer in renderers)
        {
            if (renderer.materials is [{ } throughWalls, _, ..]) // copies from now on
                DestroyNow(throughWalls); // a film shows nobody who is hidden
            if (renderer.mesh.Alive() is { } mesh)
                _meshes.Add(renderer.mesh = Copy(mesh));
        }
    }

    protected override void Destroyed()
    {
        foreach (var mesh in _meshes)
            DestroyNow(mesh);
    }
}
