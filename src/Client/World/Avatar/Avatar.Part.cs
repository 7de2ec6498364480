namespace Vela.Client;

public partial class Avatar
{
    /// <summary>A thing that is worn.</summary>
    public sealed class Part(byte partId, ushort resId, string effectId, EngineObject asset)
    {
        public byte partId { get; } = partId;
        public ushort resId { get; } = resId;
        /// <summary>Effects that its skins always have; empty for none.</summary>
        public string effectId { get; } = effectId;
        public EngineObject asset { get; } = asset;
        /// <summary>The objects that show it.</summary>
        public List<SceneObject> gos { get; } = [];
        /// <summary>Further things that its skins bring along, at points of the figure.</summary>
        public List<SceneObject> extrGos { get; } = [];
        /// <summary>The spring bones that it needs.</summary>
        public List<int> dynamicBoneIds { get; } = [];
        /// <summary>Its objects are its own. Otherwise they come from a pool.</summary>
        public bool isBind { get; private set; }

        /// <summary>Whoever asked for the asset gives it back by himself.</summary>
        internal bool IsBorrowed;

        /// <summary>Lets the figure's bones move the skins.</summary>
        internal void Bind(Avatar avatar, SkinData skins)
        {
            foreach (var skin in skins.skins)
            {
                var o = new SceneObject(skin.name) { layer = avatar.sceneObject.layer };
                o.transform.SetParent(avatar.transform, keepWorld: false);
                var renderer = o.Add<SkinnedMeshRenderer>();
                (renderer.mesh, renderer.sharedMaterial) = (skin.mesh, skin.mat);
                renderer.bones = Array.ConvertAll(skin.boneNames, avatar.FindBone);
                for (var i = 0; i < renderer.bones.Length; i++)
                    if (renderer.bones[i] is null)
                        LogHelper.WarningFormat("cant find boneIndex {0} when bind {1}.", skin.boneNames[i], skin.name);
                if (skin.rootBoneName != SkinData.Skin.NoBone)
                    renderer.rootBone = avatar.FindBone(skin.rootBoneName);
                gos.Add(o);
                if (effectId.Length > 0)
                    EffectNode.ShowEffect(o, effectId, null, avatar.sceneObject);
                dynamicBoneIds.AddRange(skin.dynamicBoneIds);
                foreach (var extra in skin.bindings)
                    if (extra.point.Length > 0 && extra.template.Alive() is { } template)
                        Hang(avatar, extra.point, template.name, template, extrGos);
            }
            isBind = true;
        }

        /// <summary>Hangs one on each of the points, whose names are followed by a comma each.</summary>
        internal void Attach(Avatar avatar, SceneObject template, string points)
        {
            foreach (var point in points.Split(',')[..^1])
                Hang(avatar, point, $"{partId}-{resId}-{gos.Count}", template, gos);
        }

        static void Hang(Avatar avatar, string point, string pool, SceneObject template, List<SceneObject> list)
        {
            if (AssetManager.Spawn(pool, template) is not { } o)
                return;
            o.transform.AttachTo(avatar.transform.FindDeep(point) ?? avatar.transform);
            o.SetLayerRecursively(avatar.sceneObject.layer);
            o.SetActive(true);
            list.Add(o);
        }

        /// <param name="withFigure">The whole figure is being destroyed, and what hangs on it, too.</param>
        internal void Destroy(bool withFigure = false)
        {
            foreach (var o in gos)
                if (isBind)
                    EngineObject.Destroy(o);
                else
                    GiveBack(o, withFigure);
            foreach (var o in extrGos)
                GiveBack(o, withFigure);
            gos.Clear();
            extrGos.Clear();
            if (!IsBorrowed)
                AssetManager.Unload(asset);
        }

        /// <summary>What was on a stage has the materials of stages, so nobody else can wear it.</summary>
        static void GiveBack(SceneObject o, bool destroyed)
        {
            if (o == null)
                return;
            MaterialLayers.Clear(o);
            destroyed |= o.layer == GameLayer.Layer_UIModel || o.layer == GameLayer.Layer_SceneBox;
            AssetManager.Despawn(o, destroyed ? AssetManager.DespawnType.Destroy : AssetManager.DespawnType.Inactive);
        }

        public void Show(bool show)
        {
            foreach (var o in gos)
                o.Alive()?.SetActive(show);
            foreach (var o in extrGos)
                o.Alive()?.SetActive(show);
        }
    }
}
