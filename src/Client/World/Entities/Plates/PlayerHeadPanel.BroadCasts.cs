using static Vela.Client.AssetManager;

namespace Vela.Client;

public partial class PlayerHeadPanel // what figures say that are no entities, such as those who ask a guild its questions
{
    /// <summary>By the number of the NPC.</summary>
    readonly Dictionary<int, HeadInfoItem> npcBroadCast = [];

    /// <param name="headPoint">The bubble stands over it.</param>
    public void ShowNpcBroadCast(int npcId, string content, SceneObject headPoint)
    {
        if (_takesPhoto)
        {
            HideNpcBroadCast(npcId);
            return;
        }
        if (npcBroadCast.GetValueOrDefault(npcId).Alive() is not { } plate)
        {
            if (Make<HeadInfoItem>(PoolManagerUtils.PoolKey.Prefab_StaticHeadInfo, _npcBroadCast) is not { } made)
                return;
            npcBroadCast[npcId] = plate = made;
            plate.Open([false, headPoint, _canvas]);
        }
        plate.transform.AttachTo(_shown.Alive());
        plate.OnShow();
        if (_canvas.Alive() is { } canvas && Camera.Main is { } eye)
            plate.UpdateUI(eye, canvas);
        plate.ShowTalk(true, content);
    }

    public void HideNpcBroadCast(int npcId) => npcBroadCast.GetValueOrDefault(npcId).Alive()?.transform.AttachTo(_hidden.Alive());

    public void RemoveNpcBroadCast(int npcId)
    {
        if (!npcBroadCast.Remove(npcId, out var plate) || plate == null)
            return;
        plate.Close();
        Despawn(plate.sceneObject);
    }
}
