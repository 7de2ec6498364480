namespace Vela.Client;

/// <summary>What happened in a container of the role.</summary>
public enum UpdataType { CREATE, DELETE, ADD, REMOVE, REMOVE_BEFORE, PROPERTY, CHANAGE }
