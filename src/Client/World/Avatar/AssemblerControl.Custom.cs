namespace Vela.Client;

public sealed partial class AssemblerControl // figures that are no entities, such as those of panels and of the screens before the world
{
    /// <summary>How a figure looks: numbers of resources, 0 for none.</summary>
    public sealed class AssembleRoleForCustom
    {
        // For whoever asks; nothing here depends on them.
        public int instanceId, sex, job;
        public string uid = "";
        public float hudOffset;

        public ushort boneId, weaponId, wingId, faceId, clothId, hairId, falunId;
        public AssembleLODLevel lodLevel;
        /// <summary>0 for the usual size.</summary>
        public float scale;
        /// <summary>Gets the figure once it wears everything.</summary>
        public Action<SceneObject>? callback;
        /// <summary>Its skeleton can't be had, at least not now.</summary>
        public Action? missing;

        // What has come of it
        public bool BoneDone { get; private set; }
        public bool WeaponDone { get; private set; }
        public bool WingDone { get; private set; }
        public bool FalunDone { get; private set; }
        public SceneObject? BoneModel { get; private set; }
        public SceneObject? LeftWeaponModel { get; private set; }
        public SceneObject? RightWeaponModel { get; private set; }
        public SceneObject? WingModel { get; private set; }
        public SceneObject? FalunModel { get; private set; }

        /// <summary>As a row of the avatars has it.</summary>
        public void SetData(AvatarTpl? row)
        {
            if (row is null)
                return;
            (boneId, hairId, faceId, clothId) = (row.Bone, row.Hair, row.Face, row.Body);
            (weaponId, wingId, hudOffset, scale) = (row.Weapon, row.Wing, row.Hud, row.Scale);
        }

        /// <summary>Somebody of this kind, in what he wears: 0 for what his kind has. None for an unknown kind.</summary>
        public static AssembleRoleForCustom? Of(int sex, int job, int hair, int cloth, int weapon, int wing, int falun)
        {
            if (RoleConfigData.GetTemplate(sex, job) is not { } kind || AvatarData.GetTpl(kind.Avatar) is not { } row)
                return null;
            var look = new AssembleRoleForCustom { sex = sex, job = job };
            look.SetData(row);
            foreach (var (part, id) in new[] { (AssembleElement.Hair, hair), (AssembleElement.Body, cloth), (AssembleElement.Weapon, weapon), (AssembleElement.Wing, wing), (AssembleElement.Falun, falun) })
                if (id != 0)
                    look.SetResId((ushort)id, part);
            return look;
        }

        public ushort GetResId(AssembleElement kind) => kind switch
        {
            AssembleElement.Hair => hairId,
            AssembleElement.Face => faceId,
            AssembleElement.Body => clothId,
            AssembleElement.Weapon => weaponId,
            AssembleElement.Wing => wingId,
            AssembleElement.Falun => falunId,
            _ => 0,
        };

        public void SetResId(ushort id, AssembleElement kind)
        {
            switch (kind)
            {
                case AssembleElement.Hair: hairId = id; break;
                case AssembleElement.Face: faceId = id; break;
                case AssembleElement.Body: clothId = id; break;
                case AssembleElement.Weapon: weaponId = id; break;
                case AssembleElement.Wing: wingId = id; break;
                case AssembleElement.Falun: falunId = id; break;
            }
        }

        public void OnAssembleBone(SceneObject model) => (BoneDone, BoneModel) = (true, model);

        public void OnAssembleWeapon(IReadOnlyList<SceneObject>? weapons)
        {
            WeaponDone = true;
            (LeftWeaponModel, RightWeaponModel) = (weapons?.ElementAtOrDefault(0), weapons?.ElementAtOrDefault(1));
        }

        public void OnAssembleWing(SceneObject? wing) => (WingDone, WingModel) = (true, wing);
        public void OnAssembleFalun(SceneObject? falun) => (FalunDone, FalunModel) = (true, falun);

        /// <summary>For another figure that looks the same.</summary>
        public AssembleRoleForCustom Clone() => (AssembleRoleForCustom)MemberwiseClone();

        /// <summary>It may serve again: a figure in the scene goes and comes with the eye.</summary>
        internal void Begin() => (BoneDone, WeaponDone, WingDone, FalunDone) = (false, false, false, false);
    }

    /// <summary>Puts a figure together in some of the next frames. Parts that can't be had are left out.</summary>
    public bool LoadModel(AssembleRoleForCustom? data)
    {
        if (data is null)
            return false;
        data.Begin();
        Spawn(data.boneId, data.missing, model =>
        {
            model.GetOrAdd<AssemblerRoleInfo>().AddModel(data.boneId, model, isRoot: true);
            model.transform.localScale = new(data.scale == 0 ? 1 : data.scale);
            var detail = (int)data.lodLevel;
            Request(model, [(AssembleElement.Hair, data.hairId), (AssembleElement.Face, data.faceId), (AssembleElement.Body, data.clothId)], detail, _ =>
            {
                data.OnAssembleBone(model);
                void Weapon(IReadOnlyList<SceneObject>? weapons)
                {
                    data.OnAssembleWeapon(weapons);
                    OnLoadModel(data, model);
                }
                void Wing(SceneObject? wing)
                {
                    JobColors.Show(wing, data.job);
                    data.OnAssembleWing(wing);
                    OnLoadModel(data, model);
                }
                void Falun(SceneObject? falun)
                {
                    data.OnAssembleFalun(falun);
                    OnLoadModel(data, model);
                }
                if (!AssembleWeapon(data.weaponId, model, detail, Weapon))
                    Weapon(null);
                if (!AssembleWing(data.wingId, model, detail, animate: true, Wing))
                    Wing(null);
                if (!AssembleFalun(data.falunId, model, detail, Falun))
                    Falun(null);
            });
        });
        return true;
    }

    /// <summary>Hands the figure over, if it wears everything.</summary>
    public void OnLoadModel(AssembleRoleForCustom? data, SceneObject? model)
    {
        if (data is not { WeaponDone: true, WingDone: true, FalunDone: true, callback: { } callback } || model == null)
            return;
        try
        {
            callback(model);
        }
        catch (Exception e)
        {
            LogHelper.ErrorFormat("[AssemblerControl OnLoadModel] is error, e : {0}", e);
        }
    }

    /// <summary>
    /// Puts something on a figure, takes it off, or sets the figure on a mount. The callback gets the outermost object, which
    /// is the mount of one that rides: a panel hands it to the stage's EditModel.
    /// </summary>
    public void EditSelfModel(ushort resId, AssembleElement kind, int lodLevel, SceneObject? model, bool equip, Action<SceneObject>? callback)
    {
        if (AssemblerRoleInfo.Of(model) is not { Model: { } figure } info)
            return;
        void Done() => callback?.Invoke(info.Root.Alive() ?? figure);
        switch (kind, equip)
        {
            case (AssembleElement.Mount, true):
                LoadMountModel(resId, figure, null, mount =>
                {
                    Rest(info);
                    Animators.PlayAgent(mount, DAnimatorControl.CustomState.Idle, AnimDefine.AC_IDLE_NOR);
                    Done();
                });
                break;
            case (AssembleElement.Mount, false):
                info.mountComing?.Close();
                if (info.GetModelPart(AssembleElement.Mount) == null)
                    return;
                UnloadMountModel(info.Root);
                Rest(info);
                Done();
                break;
            case (AssembleElement.Wing, true):
                AssembleWing(resId, figure, lodLevel, animate: true, wing =>
                {
                    JobColors.Show(wing, ObjectManager.mRole?.job ?? 0);
                    Done();
                });
                break;
            case (_, true):
                AssembleOne(figure, kind, resId, lodLevel, _ =>
                {
                    Rest(info);
                    Done();
                });
                break;
            default:
                UnAssembleOne(figure, kind);
                Done();
                break;
        }
    }

    /// <summary>It sits or stands, as its place asks for.</summary>
    static void Rest(AssemblerRoleInfo info)
    {
        var mount = info.GetResPart(AssembleElement.Mount);
        Animators.PlayAgent(info.Model, DAnimatorControl.CustomState.Idle,
            mount == 0 ? AnimDefine.AC_IDLE_NOR : MountConfigData.GetSpecAni(mount, info.boneid) ?? AnimDefine.AC_IDLE_MOUNT);
    }

    /// <summary>Sets a figure on a mount, in the place of the one that it may have. The last mount asked for wins.</summary>
    /// <param name="root">Where the mount stands; without one, where the figure does.</param>
    public bool LoadMountModel(ushort mountId, SceneObject? model, SceneObject? root, Action<SceneObject>? callback)
    {
        if (AssemblerRoleInfo.Of(model) is not { Model: { } figure } info)
            return false;
        var ticket = Ticket.Renew(ref info.mountComing);
        Spawn(mountId, null, mount =>
        {
            if (figure == null || !ticket.Take())
            {
                AssetManager.Despawn(mount);
                return;
            }
            UnloadMountModel(info.Root);
            var place = root.Alive()?.transform ?? figure.transform.parent;
            mount.transform.AttachTo(place);
            AttachmentPoint.Attach(figure, mount, AttachmentPoint.Slot.Mount);
            info.AddPart(AssembleElement.Mount, mount, mountId, isRoot: true);
            callback?.Invoke(mount);
        });
        return true;
    }

    /// <summary>Sets a figure on its feet, where its mount was. Answers the object to go on with.</summary>
    public SceneObject? UnloadMountModel(SceneObject? model)
    {
        if (AssemblerRoleInfo.Of(model) is not { Model: { } figure } info || info.GetModelPart(AssembleElement.Mount) is not { } mount)
            return model;
        figure.transform.AttachTo(mount.transform.parent);
        info.RemovePart(AssembleElement.Mount, isRoot: true);
        SceneBox.LeaveStage(mount);
        AssetManager.Despawn(mount);
        return figure;
    }

    /// <summary>Takes a figure apart, with its mount.</summary>
    public void UnloadModel(SceneObject? model)
    {
        AssemblerRoleInfo.Of(model)?.mountComing?.Close();
        UnloadModel(UnloadMountModel(model), null, null);
    }

    /// <summary>Puts the weapons of a figure into its hands or on its back.</summary>
    public void EditWeaponState(AssembleRoleForCustom? data, bool inFight)
    {
        AttachmentPoint.Attach(data?.LeftWeaponModel, data?.BoneModel, inFight ? AttachmentPoint.Slot.LeftWeapon : AttachmentPoint.Slot.LeftWeaponBack);
        AttachmentPoint.Attach(data?.RightWeaponModel, data?.BoneModel, inFight ? AttachmentPoint.Slot.RightWeapon : AttachmentPoint.Slot.RightWeaponBack);
    }
}
