/*
 * Shows what the server tells about buffs: numbers over an object, effects on it or at a place,
 * and the name of a skill. HandingBuffEffectMessage picks the case by the first argument, and what
 * the later ones mean depends on that case. The cases that concern an object find it through
 * FindShown, which logs the reason and returns null when there is none, so that the case then does
 * nothing.
 */
namespace Vela.Client;

public static partial class MessageHandler // what the server shows besides skills: health that buffs give and take, effects, words
{
    [Reply(CallbackDefine.SERVER_CUSTOMMSG_DISPLAY)]
    static void HandingBuffEffectMessage(int id, ValueList args, object? context)
    {
        switch ((CustomDisplayType)args.GetInt32(0, 0))
        {
            case CustomDisplayType.CUSTOM_ADD_HP:
                FindShown(args, "Effect_AddHP")?.DisplayInfo(args.GetInt32(2, 0).ToString(), (int)EHIT_TYPE.BUFF_TYPE_ADDHP, false, false);
                break;
            case CustomDisplayType.CUSTOM_DEC_HP_WITH_EFFECT:
                FindShown(args, "Effect_DecHP")?.DisplayInfo(args.GetInt32(2, 0).ToString(), (int)EHIT_TYPE.BUFF_TYPE_DECHP, false, false);
                break;
            case CustomDisplayType.CUSTOM_ADD_EFFECT_TO_OBJ:
                if (FindShown(args, "Effect_AddEffect")?.mVisualTrans.Alive() is { } root)
                    foreach (var effect in BuffClientData.GetEffects(args.GetString(2, "")) ?? [])
                        Instance.Get<DEffectControl>()!.CreateEffect(effect, root.sceneObject, default, hasWeight: true, null);
                break;
            case CustomDisplayType.CUSTOM_ADD_EFFECT_TO_POS:
                var place = new Vector3(args.GetFloat(2, 0), 0, args.GetFloat(3, 0));
                // The message brings only x and z. The height comes from the scene's ground,
                // failing that from the role, and is 0 without a role.
                place.Y = GameScene.mainScene?.SampleHeight(place, interpolation: true) ?? ObjectManager.mRole?.Position.Y ?? 0;
                foreach (var effect in BuffClientData.GetEffects(args.GetString(4, "")) ?? [])
                    Instance.Get<DEffectControl>()!.CreateEffect(effect, place, hasWeight: true, null);
                break;
            case CustomDisplayType.CUSTOM_PET_SKILL_EFFECT:
                // With an empty name the object isn't looked up, so nothing is logged either.
                if (GetString(args.GetString(2, ""), StringType.SkillName) is { Length: > 0 } skill)
                    FindShown(args, "Effect_SkillFlag")?.DisplayInfo(skill, (int)EHIT_TYPE.SKILL_TYPE_FlAG, false, false);
                break;
            case var type:
                LogHelper.Info("no define type" + type);
                break;
        }
    }

    /// <summary>
    /// Takes the object's id from argument 1; the log tells a missing id from one that no object
    /// has.
    /// </summary>
    static CGameObject? FindShown(ValueList args, string what)
    {
        var id = args.GetObject(1, ObjectID.zero);
        if (id.IsNull)
        {
            LogHelper.Info(what + " without oid");
            return null;
        }
        if (ObjectManager.FindObject(id.ToString()) is { } o)
            return o;
        LogHelper.Info("not find obj" + id);
        return null;
    }
}
