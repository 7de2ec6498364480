namespace Vela.Client;

/// <summary>Puts models together: a skeleton, and what it wears. Entities hear of it once all is there.</summary>
public sealed partial class AssemblerControl
{
    /// <summary>Kinds of parts. Mounts and servants are models of their own.</summary>
    public enum AssembleElement { Hair, Face, Body, Weapon, Mount, Wing, Servant, Falun }
    public enum AssembleLODLevel { High, Normal, Low }

    /// <summary>The name of the model below a body's root.</summary>
    public const string AVATAR = "AVATAR";

    const int PlayerType = 2, NpcType = 4;
    internal const float SecondsUntilRetry = 10;

    static DAnimatorControl Animators => Instance.Get<DAnimatorControl>()!;

    static int DetailOf(CGameObject o) => (int)(o is CRoleObject ? AssembleLODLevel.High : AssembleLODLevel.Low);

    // Which figure it is

    /// <summary>Whether an entity looks as its sex and job have it, dressed as it likes.</summary>
    public static bool NeedAssmbleAvatar(IGameSceneObject? sceneObj, CGameObject? dataObj)
    {
        var type = 0;
        if (sceneObj is null || dataObj is null || !sceneObj.QueryPropInt("Type", ref type))
            return false;
        var (script, disguise, skin) = ("", "", 0);
        sceneObj.QueryPropString("Script", ref script);
        sceneObj.QueryPropString("TaskResource", ref disguise);
        sceneObj.QueryPropInt("ChangeSkin", ref skin);
        return type switch
        {
            PlayerType => disguise.Length == 0 && skin == 0,
            NpcType => script is "PlayerNpc" or "PuppetNpc" or "WorshipNpc" or "Prisoner" or "CustomNpc" or "MultiArenaNpc",
            _ => false,
        };
    }

    /// <summary>The row of an entity's figure; without one, the log says why.</summary>
    /// <param name="asker">What it is for, as the log names it.</param>
    static AvatarTpl? ChooseAvatar(string asker, CGameObject o, IGameSceneObject data)
    {
        var (type, id) = (0, 0);
        if (!data.QueryPropInt("Type", ref type))
            return null; // it has just gone, and its body doesn't know yet
        if (NeedAssmbleAvatar(data, o))
        {
            var (sex, job) = (0, 0);
            data.QueryPropInt("Sex", ref sex);
            data.QueryPropInt("Job", ref job);
            if (RoleConfigData.GetTemplate(sex, job) is not { } role)
                return null;
            id = role.Avatar;
            if (id == 0)
                LogHelper.WarningFormat("[{0}] is faild, player avatarId is error, sex : {1}, job : {2}", asker, sex, job);
        }
        else if (type == NpcType)
        {
            id = (o as CNpcObject)?.mNpcInfo?.AvatarId ?? 0;
            if (id == 0)
                LogHelper.Warning($"[{asker}] is faild, npc avatar is error");
        }
        else
        {
            var (disguise, skin) = ("", 0);
            data.QueryPropString("TaskResource", ref disguise);
            data.QueryPropInt("ChangeSkin", ref skin);
            id = skin == 0 ? TemplateUtilTools.IntParse(disguise) : 0;
            if (id == 0)
                LogHelper.WarningFormat("[{0}] is faild, task avatarId is error, task : {1}", asker, disguise);
        }
        if (id == 0)
            return null;
        o.avatarId = (ushort)id;
        var row = AvatarData.GetTpl(id);
        if (row is null)
            LogHelper.ErrorFormat("[{0}] is faild, avatar data is null, avatar Id : {1}", asker, id);
        return row;
    }

    /// <summary>The resource that a property names; 0 without one, and for one that the game doesn't know: then the usual is worn.</summary>
    internal static ushort GetPropValue(string name, IGameSceneObject data)
    {
        var value = 0;
        data.QueryPropInt(name, ref value);
        return value != 0 && TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate((ushort)value) is not null ? (ushort)value : (ushort)0;
    }

    // The body

    /// <summary>Gives an entity its model, in some of the next frames. One that has it or waits for it is left alone.</summary>
    public bool LoadModel(SceneObject? root, CGameObject? dataObj, IGameSceneObject? sceneObj)
    {
        if (root == null || dataObj is null || sceneObj is null)
            return true;
        var isPet = CNpcObject.bObjIsPet(dataObj);
        var row = isPet ? null : ChooseAvatar("Create Bone", dataObj, sceneObj);
        var bone = isPet ? PetModel(sceneObj) : row?.Bone ?? 0;
        if (bone == 0 || dataObj.outfit.Ask(Outfit.Skeleton, bone) is not { } ticket)
            return true;
        var path = UtilTools.GetResourceAssetPath(bone);
        AssetManager.SpawnAsync(path, path, args =>
        {
            var model = args?[0] as SceneObject;
            if (model == null)
                TryAgain(dataObj, Outfit.Skeleton, ticket, static _ => { }); // the body asks for a model again and again
            else if (root == null || dataObj.mDataObject is not { } data || !ticket.Take()) // it has gone, or has become another meanwhile
                AssetManager.Despawn(model);
            else
                Dress(model, root, dataObj, data, row);
        }, needMsg: true);
        return true;
    }

    /// <summary>Has the model of somebody who will come wait for him.</summary>
    internal static void LoadAhead(NpcTpl npc)
    {
        if (AvatarData.GetTpl(npc.AvatarId) is not { Bone: not 0 and var bone })
            return;
        var path = UtilTools.GetResourceAssetPath(bone);
        AssetManager.SpawnAsync(path, path, static args => AssetManager.Despawn(args?[0] as SceneObject), needMsg: true);
    }

    /// <summary>Pets look as their master has raised them.</summary>
    static ushort PetModel(IGameSceneObject data)
    {
        if (TemplateManager.GetTemplateData<ResourceConfigData>()?.GetTemplate(GetPropValue("ServantAvatar", data)) is not { } look)
            return 0;
        if ((ushort)look.Resource == 0)
            LogHelper.Warning("[Create Bone] is faild, npc avatar is error");
        return (ushort)look.Resource;
    }

    /// <summary>What can't be had now may be there after a while.</summary>
    static void TryAgain(CGameObject o, AssembleElement kind, Ticket ticket, Action<CGameObject> ask) => TimerManager.AddTimer($"Assemble{o.mstrIdent}{kind}", SecondsUntilRetry, _ =>
    {
        if (!ticket.Take())
            return;
        o.outfit.Forget(kind);
        ask(o);
    });

    void Dress(SceneObject model, SceneObject root, CGameObject o, IGameSceneObject data, AvatarTpl? row)
    {
        Animators.AlloceAgent(model);
        if (o.mFBX.Alive() is { } before)
            UnloadModel(before, o, data);
        UnloadModel(o.undressedModel, o, data);
        o.undressedModel = null;
        AttachmentPoint.Attach(model, root, AttachmentPoint.Slot.FBX);
        if (row is null)
        {
            o.OnAssembleReady(model);
            return;
        }
        var size = CNpcObject.bWorshipNpc(o) ? GameConfigManager.GetFloatVal($"SizeNpc{Rank(data)}") : row.Scale;
        if (size is not (0 or 1))
            model.transform.localScale = new(size);
        var hair = GetPropValue("Hair", data) is not 0 and var ownHair ? ownHair : row.Hair;
        var body = GetPropValue("Cloth", data) is not 0 and var ownCloth ? ownCloth : row.Body;
        o.outfit.Ask(AssembleElement.Hair, hair);
        o.outfit.Ask(AssembleElement.Face, row.Face);
        o.outfit.Ask(AssembleElement.Body, body);
        o.undressedModel = model;
        Request(model, [(AssembleElement.Hair, hair), (AssembleElement.Face, row.Face), (AssembleElement.Body, body)], DetailOf(o), _ =>
        {
            o.undressedModel = null;
            o.OnAssembleReady(model);
            AssembleHair(model, o, data, row.Id); // it may have changed its clothes meanwhile
            AssembleBody(model, o, data, row.Id);
            AssembleWeapon(model, o, data, row.Id);
            AssembleWing(model, o, data, row.Id);
            AssembleFalun(model, o, data);
        });
    }

    /// <summary>Statues of the best are larger.</summary>
    static int Rank(IGameSceneObject statue)
    {
        var rank = 1;
        statue.QueryPropInt("RankValue", ref rank);
        return rank;
    }

    public void UnloadModel(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj)
    {
        if (model == null)
            return;
        if (model.Get<Avatar>() is { } avatar)
        {
            Abandon(avatar);
            foreach (var part in Enum.GetValues<AssembleElement>())
                avatar.RemovePart((byte)part);
        }
        AssetManager.Despawn(model);
    }

    // The name plate

    /// <summary>Places the name plate, which is there before the model.</summary>
    public bool LoadHUD(SceneObject? root, CGameObject? dataObj, IGameSceneObject? sceneObj)
    {
        if (dataObj is CNpcObject { mNpcInfo.sScript: ObjPropDefine.ScriptSafeAreaNpc })
            return false; // a piece of ground has neither a body nor a name
        if (root == null || dataObj is null || sceneObj is null || ChooseAvatar("LoadHUD", dataObj, sceneObj) is not { } row)
            return false;
        EditHUD(PlateHeight(dataObj, sceneObj, row), root);
        return true;
    }

    /// <summary>Where the name plate of somebody on foot stands.</summary>
    internal static float PlateHeight(CGameObject o, IGameSceneObject data, AvatarTpl row) =>
        CNpcObject.bWorshipNpc(o) ? GameConfigManager.GetFloatVal($"HeightNpc{Rank(data)}") : row.Hud;

    public void EditHUD(float offset, SceneObject root)
    {
        var point = AttachmentPoint.GetSlotTrans(root, AttachmentPoint.Slot.HUD);
        if (point is null)
        {
            point = new(AttachmentPoint.HUDPoint);
            AttachmentPoint.Attach(point, root, AttachmentPoint.Slot.FBX);
        }
        point.transform.localPosition = new(0, offset, 0);
    }
}
