using Vela.Client.Core;

namespace Vela.Client;

public sealed partial class AssemblerControl // single parts, and who waits for them
{
    /// <summary>A model that waits for some of its parts. Those that don't come don't hold up the rest.</summary>
    sealed class Assembler
    {
        public int Waiting;
        public Avatar? Worker;
        public Action<Avatar?>? Done;
    }

    readonly List<Assembler> assemblerList = [];

    /// <summary>Asks for parts, 0 for none, and calls back in the next step once all of them are on.</summary>
    void Request(SceneObject model, ReadOnlySpan<(AssembleElement Element, ushort Id)> parts, int detail, Action<Avatar?> done)
    {
        if (model.Get<Avatar>() is not { } avatar)
        {
            done(null);
            return;
        }
        var assembler = new Assembler { Worker = avatar, Done = done };
        assemblerList.Add(assembler);
        foreach (var (element, id) in parts)
            if (id != 0)
                avatar.AddPart((byte)element, id, detail, _ => assembler.Waiting++, _ => assembler.Waiting--, _ => assembler.Waiting--);
    }

    /// <summary>A frame: tells who waits for what is complete.</summary>
    public void AssembleUpdate()
    {
        for (var i = 0; i < assemblerList.Count;) // who is told may ask for more
        {
            var assembler = assemblerList[i];
            if (assembler.Worker != null && assembler.Waiting > 0)
            {
                i++;
                continue;
            }
            assemblerList.RemoveAt(i);
            if (assembler.Worker == null)
                continue;
            try
            {
                assembler.Done!(assembler.Worker);
            }
            catch (Exception e)
            {
                LogHelper.ErrorFormat("[Assembler IsDone] is error, e : {0}", e);
            }
        }
    }

    /// <summary>Puts one part on a model. False when there is none to put on.</summary>
    public bool AssembleOne(SceneObject? model, AssembleElement element, ushort resId, int lodLevel, Action<Avatar?> callback)
    {
        if (resId == 0 || model == null)
            return false;
        Request(model, [(element, resId)], lodLevel, callback);
        return true;
    }

    public bool UnAssembleOne(SceneObject? model, AssembleElement element)
    {
        model.Alive()?.Get<Avatar>()?.RemovePart((byte)element);
        return true;
    }

    // What an entity wears: the property says so, or else the row of the avatar. False when nothing changes.

    public bool AssembleHair(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) =>
        Wear(model, dataObj, sceneObj, AssembleElement.Hair, "Hair", AvatarData.GetTpl(avatarId)?.Hair, static o => ref o.hairId, done);

    public bool AssembleBody(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null)
    {
        if (avatarId == 0 && dataObj is CRoleObject or CPlayerObject)
            avatarId = RoleConfigData.GetTemplate(dataObj.sex, dataObj.job)?.Avatar2 ?? 0;
        return Wear(model, dataObj, sceneObj, AssembleElement.Body, "Cloth", AvatarData.GetTpl(avatarId)?.Body, static o => ref o.bodyId, done);
    }

    public bool AssembleWeapon(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) =>
        Wear(model, dataObj, sceneObj, AssembleElement.Weapon, "Weapon", AvatarData.GetTpl(avatarId)?.Weapon, static o => ref o.weaponId, done);

    public bool AssembleWing(SceneObject? model, CGameObject? dataObj, IGameSceneObject? sceneObj, int avatarId, Action? done = null) =>
        Wear(model, dataObj, sceneObj, AssembleElement.Wing, "Wing", AvatarData.GetTpl(avatarId)?.Wing, static o => ref o.wingId, done);

    delegate ref ushort Field(CGameObject o);

    bool Wear(SceneObject? model, CGameObject? o, IGameSceneObject? data, AssembleElement element, string property, ushort? usual, Field field, Action? done)
    {
        if (model == null || o is null || data is null)
            return false;
        var id = GetPropValue(property, data) is not 0 and var own ? own : usual ?? 0;
        if (field(o) == id)
            return false;
        field(o) = id;
        AssembleOne(model, element, id, DetailOf(o), avatar =>
        {
            if (avatar.Alive()?.GetPart((byte)element)?.gos is { Count: > 0 } worn)
                Tell(o, element, worn);
            done?.Invoke();
        });
        return true;
    }

    static void Tell(CGameObject o, AssembleElement element, List<SceneObject> worn)
    {
        switch (element)
        {
            case AssembleElement.Weapon:
                o.OnWeaponReady(worn);
                break;
            case AssembleElement.Wing:
                Instance.Get<DAnimatorControl>()!.AlloceAgent(worn[0]);
                o.OnWingReady(worn[0]);
                break;
        }
    }

    public void Clear() => assemblerList.Clear();
}
